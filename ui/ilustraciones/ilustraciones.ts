import type { Lamina } from '../dibujo/Dibujo';

const hoja = (ancho: number, alto: number, dibujo = ''): Lamina => ({
  ancho,
  alto,
  xml: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${ancho} ${alto}" fill="none">${dibujo}</svg>`,
});

export const ILUSTRACIONES = {
  dte01: hoja(120, 120),
  dte03: hoja(120, 120),
  dte04: hoja(120, 120),
  dte05: hoja(120, 120),
  dte06: hoja(120, 120),
  dte07: hoja(120, 120),
  dte08: hoja(120, 120),
  dte09: hoja(120, 120),
  dte11: hoja(120, 120),
  dte14: hoja(120, 120),
  dte15: hoja(120, 120),
  firmaCert: hoja(240, 190),
  slideContingencia: hoja(180, 150),
  slideFirma: hoja(180, 150),
  slideSemana: hoja(180, 150),
  tileCatalogo: hoja(160, 130),
  tileClientes: hoja(160, 130),
  tileFacturas: hoja(160, 130),
  tilePos: hoja(160, 130),
  tileReportes: hoja(160, 130),
  vacioFacturas: hoja(200, 150),
} satisfies Record<string, Lamina>;
export type NombreDeIlustracion = keyof typeof ILUSTRACIONES;

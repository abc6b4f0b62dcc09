/*
 * Checks how document 09 is built from the figures of a settlement form. `liquidar` lays a few
 * figures over those of a sample request, builds the document and has it accepted, so each case
 * names only what it changes. The refusals cover missing figures first and then the person who
 * delivers.
 */
import { expect, test } from 'vitest';
import type { DTERequest, ResumenDeLiquidacion } from '@/lib/fiscal/documentos/solicitud';
import { buildDTEJsonDCL } from './buildDTEJsonDCL';
import { esperarAceptado } from './pruebas/aceptado';
import { construir, unaSolicitud } from './pruebas/ejemplos';

const liquidar = (cifras: ResumenDeLiquidacion = {}, cambios: Partial<DTERequest> = {}) => {
  const solicitud = unaSolicitud('09', cambios);
  const dclSummary = { ...solicitud.dclSummary, ...cifras };
  const documento = construir(buildDTEJsonDCL, { ...solicitud, dclSummary });
  esperarAceptado(documento);
  return documento;
};

test('figures as the form leaves them, to the cent and in words', () => {
  // Text and numbers are both rounded to the cent, so 999.996 becomes 1000 and the words follow
  // the rounded figure. An amount of 5 without perception brings in the default description.
  expect(
    liquidar({
      iva: '130.004',
      liquidoApagar: 999.996,
      porcentComision: '2.5',
      montoSinPercepcion: 5,
      cantidadDoc: '12',
    }).cuerpoDocumento,
  ).toMatchObject({
    periodoLiquidacionFechaInicio: '2026-02-01',
    cantidadDoc: 12,
    iva: 130,
    porcentComision: 2.5,
    descripSinPercepcion: 'Operaciones no sujetas a percepción',
    liquidoApagar: 1000,
    totalLetras: '1,000 DÓLARES CON 00/100 USD',
  });
  // With no amount outside perception the description is dropped, even though one was given.
  expect(
    liquidar({ descripSinPercepcion: 'Nada', porcentComision: null }).cuerpoDocumento,
  ).toMatchObject({ montoSinPercepcion: 0, descripSinPercepcion: null, porcentComision: 0 });
});

const TODOS = 'valorOperaciones, subTotal, iva, montoSujetoPercepcion, ivaPercibido, liquidoApagar';

// 'x' is not a number and 0.004 rounds to zero, so both count as empty. `extensionEntrega` is null
// in every case, which proves that the figures are checked before the person who delivers.
test.each<[ResumenDeLiquidacion, string]>([
  [{ liquidoApagar: 0 }, 'liquidoApagar debe ser mayor que cero y llegó vacío'],
  [{ iva: 'x', ivaPercibido: null }, 'iva, ivaPercibido deben ser mayor que cero y llegaron vacío'],
  [{ subTotal: 0.004 }, 'subTotal debe ser mayor que cero y llegó vacío'],
])('%j is not made up', (cifras, motivo) => {
  expect(() => liquidar(cifras, { extensionEntrega: null })).toThrow(
    `El Documento Contable de Liquidación no se puede emitir: ${motivo} o en cero. El esquema fe-dcl-v2 los exige positivos; poner cero sería inventar el dato.`,
  );
});

test('without figures or without who delivers there is no document', () => {
  // It calls `construir` directly because `liquidar` would turn a null `dclSummary` into an object
  // before the builder saw it.
  const sin = (cambios: Partial<DTERequest>) => () =>
    construir(buildDTEJsonDCL, unaSolicitud('09', cambios));
  expect(sin({ dclSummary: null })).toThrow(`no se puede emitir: ${TODOS} deben`);
  expect(sin({ extensionEntrega: { nombEntrega: 'Ana', docuEntrega: '' } })).toThrow(
    'exige los datos de quien entrega',
  );
});

test('an affiliate of whom little is known', () => {
  // ' Com ' has five characters but three once trimmed, so it falls back like '123'. The mail is
  // long enough and fails for lack of an '@'. An incomplete address becomes null and does not stop
  // the document.
  const { receptor } = liquidar(
    {},
    {
      clientNrc: '--',
      clientCodActividad: '123',
      clientDescActividad: ' Com ',
      clientEmail: 'sin arroba',
      clientDistritoName: null,
    },
  );
  expect(receptor).toMatchObject({
    nit: '06140101001019',
    nrc: null,
    codActividad: '10006',
    descActividad: 'Comercio',
    tipoEstablecimiento: '02',
    direccion: null,
    correo: 'sin-correo@ejemplo.test',
  });
});

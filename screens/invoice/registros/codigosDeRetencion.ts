import { RETENTION_CODES } from '@/lib/fiscal/precios/retenciones';

interface Textos {
  label: string;
  ayuda: string;
  /** Behind the type of the document that it was withheld on. */
  corto: string;
}

const TEXTOS: Readonly<Record<string, Textos>> = {
  '22': {
    label: 'IVA Retenido 1% (Código 22)',
    ayuda:
      'Sólo si el MH te designó agente de retención de IVA (Art. 162 CT). Es el caso de los Grandes Contribuyentes.',
    corto: 'IVA 1%',
  },
  C4: {
    label: 'Retención IVA 13% (Código C4)',
    ayuda: 'Cuando te toca retener todo el IVA de la operación.',
    corto: 'IVA 13%',
  },
  C9: {
    label: 'Otras retenciones IVA casos especiales (Código C9)',
    ayuda: 'Casos con tasa propia. El monto retenido se escribe a mano.',
    corto: 'IVA, caso especial',
  },
};

/** Why something may be withheld, as the wizard tells it. */
export const CODIGOS_DE_RETENCION = RETENTION_CODES.map(({ code: codigo, rate: tasa }) => ({
  codigo,
  /** Of the amount; 0 where each case has its own. */
  tasa,
  ...TEXTOS[codigo]!,
}));

export const codigoDeRetencion = (codigo: string | null | undefined) =>
  CODIGOS_DE_RETENCION.find((uno) => uno.codigo === codigo) ?? CODIGOS_DE_RETENCION[0]!;

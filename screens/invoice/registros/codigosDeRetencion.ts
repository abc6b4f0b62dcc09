import { RETENTION_CODES } from '@/lib/fiscal/precios/retenciones';

interface Textos {
  label: string;
  ayuda: string;
  /** Behind the type of the document that it was withheld on. */
  corto: string;
  /** What the rate is a part of. */
  impuesto: string;
}

const TEXTOS: Readonly<Record<string, Textos>> = {
  '22': {
    label: 'IVA Retenido 1% (Código 22)',
    ayuda:
      'Sólo si el MH te designó agente de retención de IVA (Art. 162 CT). Es el caso de los Grandes Contribuyentes.',
    corto: 'IVA 1%',
    impuesto: 'IVA',
  },
  C4: {
    label: 'Renta Retenida 10% (Código C4)',
    ayuda:
      'Servicios de una persona natural sin dependencia laboral que SÍ está inscrita (Art. 156 CT). Si no está inscrita, emitile una Factura de Sujeto Excluido.',
    corto: 'Renta 10%',
    impuesto: 'Renta',
  },
  C9: {
    label: 'Renta Retenida — caso específico (Código C9)',
    ayuda: 'Casos con tasa propia. El monto retenido se escribe a mano.',
    corto: 'Renta, caso específico',
    impuesto: 'Renta',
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

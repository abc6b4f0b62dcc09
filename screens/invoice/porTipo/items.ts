import type { TipoDte } from '@/lib/fiscal/tiposDte';

/** The third step, type by type: what is asked, how prices are typed, what else can be said. */
export interface PasoDeItems {
  /** Plain, emphasised. Over the records: where lines are asked for, their form says it all. */
  pregunta?: readonly [string, string];
  /** Label of a line's price. */
  precio: string;
  /** What the typed price holds: plain, bold, plain. None where records stand in place of lines. */
  pista: readonly [string, string, string] | null;
  /** A filling station and a hotel have their calculators here. */
  calculadoras: boolean;
  /** Each line says what kind of thing was given. */
  donacion: boolean;
  /** Switches among the document's details. */
  retieneIva: boolean;
  retieneRenta: boolean;
  porTerceros: boolean;
}

const SIN_MAS = {
  precio: 'Precio unit.',
  pista: null,
  calculadoras: false,
  donacion: false,
  retieneIva: false,
  retieneRenta: false,
  porTerceros: false,
} as const;

const MAS_IVA = {
  ...SIN_MAS,
  pista: [
    'Ingresa el precio ',
    'sin IVA',
    '. Nuestro sistema calculará el 13% automáticamente.',
  ] as const,
};

export const ITEMS: Readonly<Record<TipoDte, PasoDeItems>> = {
  '01': {
    ...SIN_MAS,
    pista: [
      'Para Facturas de Consumidor, ingresa el precio ',
      'CON IVA incluido',
      ' (precio de venta al público). El sistema extrae el 13% automáticamente.',
    ],
    calculadoras: true,
    porTerceros: true,
  },
  '03': {
    ...SIN_MAS,
    pista: [
      'Para Créditos Fiscales, ingresa el precio ',
      'CON IVA incluido',
      ' (precio de venta al público). El sistema extrae el 13% automáticamente.',
    ],
    calculadoras: true,
    porTerceros: true,
  },
  '04': MAS_IVA,
  '05': { ...MAS_IVA, calculadoras: true, retieneIva: true },
  '06': { ...MAS_IVA, calculadoras: true, retieneIva: true },
  '07': { ...SIN_MAS, pregunta: ['¿Qué retención ', 'registras?'] },
  '08': { ...SIN_MAS, pregunta: ['El detalle de la ', 'liquidación'] },
  '09': { ...SIN_MAS, pregunta: ['El detalle ', 'contable'] },
  '11': {
    ...SIN_MAS,
    precio: 'Precio unit. (sin IVA)',
    pista: ['Las exportaciones están ', 'exentas de IVA', '. Ingresa el precio en USD.'],
    porTerceros: true,
  },
  '14': {
    ...SIN_MAS,
    precio: 'Precio compra',
    pista: [
      'Para compras a sujetos excluidos, ingresa el ',
      'precio de compra',
      '. No aplica IVA. Si es un servicio, activa la retención de renta.',
    ],
    retieneRenta: true,
  },
  '15': {
    ...SIN_MAS,
    precio: 'Valor unitario',
    pista: ['Ingresa el ', 'valor de lo donado', '. Las donaciones no llevan IVA.'],
    donacion: true,
  },
};

export const TIPO_OE_FSV = '02';
export const TIPO_OE_CONTROL_INTERNO = '97';

/** In the order in which screens offer them. */
export const CODIGOS_OPERACION_ESPECIAL = [TIPO_OE_FSV, TIPO_OE_CONTROL_INTERNO] as const;
export type TipoOperacionEspecial = (typeof CODIGOS_OPERACION_ESPECIAL)[number];

/** The authority's catalogue CAT-023: the receipts that are declared once a month, by their range. */
export const TIPOS_OPERACION_ESPECIAL = {
  [TIPO_OE_FSV]: {
    value: TIPO_OE_FSV,
    label: 'Factura de Venta Simplificada',
    labelCorto: 'Factura Simplificada',
  },
  [TIPO_OE_CONTROL_INTERNO]: {
    value: TIPO_OE_CONTROL_INTERNO,
    label: 'Comprobante de Control Interno',
    labelCorto: 'Control Interno',
  },
} as const;

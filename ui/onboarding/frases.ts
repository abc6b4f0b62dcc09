/** The product's promises, as the welcome screen tells them. */
export const FRASES_DEL_CRAWL = [
  [
    'Cada factura, firmada y sellada.',
    'Revisada antes de ir a Hacienda.',
    'Nunca dos facturas por una venta.',
  ],
  [
    'Si Hacienda cae, sigues vendiendo.',
    'Tu equipo vende desde su teléfono.',
    'Tú decides quién puede anular.',
  ],
  [
    'Libros de IVA y anexos, al día.',
    'Planilla con ISSS, AFP y renta.',
    'Tu numeración sigue donde iba.',
  ],
] as const;

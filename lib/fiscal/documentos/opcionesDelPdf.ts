/** The fields of a printed document that its issuer may leave out (`companies.pdf_config`). */
export type ClaveDelPdf =
  | 'showTotalLetras'
  | 'showCondicionOperacion'
  | 'showMetodoPago'
  | 'showObservaciones'
  | 'showTipoEstablecimiento'
  | 'showInfoDocumento';

export type ConfiguracionDelPdf = Partial<Record<ClaveDelPdf, boolean>>;

export interface OpcionDelPdf {
  key: ClaveDelPdf;
  title: string;
  detail: string;
  porOmision: boolean;
}

export const OPCIONES_DEL_PDF: readonly OpcionDelPdf[] = [
  {
    key: 'showTotalLetras',
    title: 'Total en letras',
    detail: 'Ej.: «SIETE CON 11/100 USD»',
    porOmision: true,
  },
  {
    key: 'showCondicionOperacion',
    title: 'Condición de la operación',
    detail: 'Contado, crédito u otro',
    porOmision: true,
  },
  {
    key: 'showMetodoPago',
    title: 'Método de pago',
    detail: 'Efectivo, tarjeta, etc.',
    porOmision: true,
  },
  {
    key: 'showObservaciones',
    title: 'Observaciones',
    detail: 'Las notas que escribes al pie',
    porOmision: true,
  },
  {
    key: 'showTipoEstablecimiento',
    title: 'Tipo de establecimiento',
    detail: 'Casa matriz o sucursal',
    porOmision: false,
  },
  {
    key: 'showInfoDocumento',
    title: 'Datos del documento',
    detail: 'Modelo de facturación, transmisión, etc.',
    porOmision: false,
  },
];

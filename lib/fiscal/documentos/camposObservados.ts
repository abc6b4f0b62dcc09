/** The names of a document's sections and fields, as the authority's refusals spell them. */

/** Where in the app a field is corrected. */
export type Paso = 'cliente' | 'tercero' | 'items' | 'emisor' | 'certificado' | 'documento';

export const SECCIONES: Readonly<Record<string, [paso: Paso, nombre: string]>> = {
  receptor: ['cliente', 'Datos del cliente'],
  sujetoExcluido: ['cliente', 'Datos del sujeto excluido'],
  donante: ['cliente', 'Datos del donante'],
  donatario: ['cliente', 'Datos del donatario'],
  ventaTercero: ['tercero', 'Venta a cuenta de terceros'],
  cuerpoDocumento: ['items', 'Artículos del documento'],
  resumen: ['items', 'Totales del documento'],
  tributos: ['items', 'Impuestos del documento'],
  pagos: ['items', 'Forma de pago'],
  otrosDocumentos: ['items', 'Otros documentos asociados'],
  documentoRelacionado: ['items', 'Documento relacionado'],
  apendice: ['items', 'Apéndice'],
  extension: ['items', 'Datos de entrega / recepción'],
  emisor: ['emisor', 'Datos de tu empresa'],
  firma: ['certificado', 'Firma electrónica'],
  firmaElectronica: ['certificado', 'Firma electrónica'],
  sello: ['certificado', 'Sello de Hacienda'],
  selloRecibido: ['certificado', 'Sello de Hacienda'],
  identificacion: ['documento', 'Identificación del documento'],
};

export const CAMPOS: Readonly<Record<string, string>> = {
  numDocumento: 'Documento del cliente (DUI/NIT)',
  tipoDocumento: 'Tipo de documento del cliente',
  nit: 'NIT',
  nrc: 'NRC',
  nombre: 'Nombre',
  nombreComercial: 'Nombre comercial',
  codActividad: 'Actividad económica',
  descActividad: 'Actividad económica',
  correo: 'Correo electrónico',
  telefono: 'Teléfono',
  tipoPersona: 'Tipo de persona',
  codDomiciliado: 'Domiciliado / no domiciliado',
  codPais: 'País',
  nombrePais: 'País',
  tipoEstablecimiento: 'Tipo de establecimiento',
  direccion: 'Dirección',
  distrito: 'Distrito',
  municipio: 'Municipio',
  departamento: 'Departamento',
  complemento: 'Dirección (complemento)',
  codEstable: 'Código de establecimiento',
  codPuntoVenta: 'Código de punto de venta',
  tipoItemExpor: 'Tipo de ítem exportado',
  recintoFiscal: 'Recinto fiscal',
  regimen: 'Régimen de exportación',
  descripcion: 'Descripción del artículo',
  cantidad: 'Cantidad',
  precioUni: 'Precio unitario',
  montoDescu: 'Descuento',
  uniMedida: 'Unidad de medida',
  codTributo: 'Código de tributo',
  ventaGravada: 'Venta gravada',
  ventaExenta: 'Venta exenta',
  ventaNoSuj: 'Venta no sujeta',
  noGravado: 'Monto no gravado',
  tipoGeneracion: 'Tipo de generación del documento referenciado',
  numeroDocumento: 'Número del documento referenciado',
  totalGravada: 'Total gravado',
  totalExenta: 'Total exento',
  totalNoSuj: 'Total no sujeto',
  totalIva: 'IVA',
  subTotal: 'Subtotal',
  montoTotalOperacion: 'Total de la operación',
  totalPagar: 'Total a pagar',
  totalLetras: 'Total en letras',
  seguro: 'Seguro',
  flete: 'Flete',
  saldoFavor: 'Saldo a favor',
  condicionOperacion: 'Condición de la operación',
  ivaRete1: 'IVA retenido',
  reteRenta: 'Retención de renta',
  ivaPerci1: 'IVA percibido',
  numPagoElectronico: 'Referencia del pago electrónico',
  comision: 'Comisión',
  porcentComision: 'Porcentaje de comisión',
  ivaComision: 'IVA de la comisión',
  liquidoApagar: 'Líquido a pagar',
  valorOperaciones: 'Valor de las operaciones',
  codLiquidacion: 'Código de liquidación',
  codigoGeneracion: 'Código de generación',
  numeroControl: 'Número de control',
  fecEmi: 'Fecha de emisión',
  horEmi: 'Hora de emisión',
  ambiente: 'Ambiente (prueba/producción)',
  tipoDte: 'Tipo de documento',
};

/** Issuer, client and third party all have these: their name says whose they are. */
export const CAMPOS_DE_UNA_PARTE: readonly string[] = [
  'nit',
  'nrc',
  'nombre',
  'correo',
  'telefono',
  'direccion',
  'codActividad',
  'descActividad',
  'nombreComercial',
];

/** What to change when the form is wrong, and when the form is right and the value refused. */
export const REGLAS: Readonly<Record<string, { formatRule?: string; valueRule?: string }>> = {
  'ventaTercero/nit': {
    formatRule: 'El NIT del tercero va SIN GUIONES: 9 o 14 dígitos.',
    valueRule:
      'Hacienda no acepta este NIT como tercero. La causa más común es haber puesto el NIT de tu propia empresa: una venta a cuenta de terceros es por definición de OTRO contribuyente, no de ti mismo. Verifica también que el NIT exista y esté activo en Hacienda.',
  },
  'ventaTercero/codDomiciliado': {
    formatRule: 'Indica si el tercero es domiciliado (1) o no domiciliado (2).',
  },
  numDocumento: {
    formatRule: 'Va SIN GUIONES ni espacios: DUI = 9 dígitos, NIT = 9 o 14 dígitos.',
    valueRule:
      'El formato está bien: Hacienda rechaza el número en sí, no cómo lo escribiste. Confirma con el cliente que el documento sea el correcto y esté vigente en Hacienda.',
  },
  nit: {
    formatRule: 'El NIT va SIN GUIONES: 9 o 14 dígitos.',
    valueRule: 'Hacienda no acepta este NIT. Verifica que exista y esté activo.',
  },
  nrc: {
    formatRule: 'El NRC va solo con dígitos, sin guiones.',
    valueRule: 'Hacienda no reconoce este NRC. Verifica que corresponda al NIT ingresado.',
  },
  distrito: {
    formatRule: 'Elige un distrito que pertenezca al municipio seleccionado (catálogo CAT-008).',
    valueRule:
      'Ese distrito no corresponde al municipio elegido. Vuelve a seleccionar el municipio y el distrito.',
  },
  municipio: { formatRule: 'Elige un municipio del departamento seleccionado (CAT-013).' },
  codPais: { valueRule: 'Selecciona el país desde el catálogo (CAT-020); no lo escribas a mano.' },
  codActividad: {
    formatRule: 'Debe ser un código de actividad económica válido (CAT-019).',
    valueRule:
      'Esa actividad económica no está en el catálogo de Hacienda. Selecciónala de la lista.',
  },
  tipoItemExpor: {
    valueRule: 'Solo aplica a exportaciones: define si exportas bienes, servicios o ambos.',
  },
  precioUni: { formatRule: 'Cada artículo necesita un precio unitario mayor a cero.' },
  cantidad: { formatRule: 'Cada artículo necesita una cantidad mayor a cero.' },
  seguro: { formatRule: 'Seguro debe ser un número (0 si no aplica).' },
  flete: { formatRule: 'Flete debe ser un número (0 si no aplica).' },
  condicionOperacion: { formatRule: 'Define si la operación es al contado o al crédito.' },
};

export const REGLA_DEL_EXCLUIDO =
  'El formato está bien. Hacienda no permite ese documento en una Factura de Sujeto Excluido: suele pasar cuando esa persona ya está inscrita como contribuyente, y en ese caso es ella quien debe emitirte su propio documento. Confírmalo con el cliente antes de reintentar.';

import { lineaSegunTipo } from '@/emission/builders/lineaSegunTipo';
import { SIN_TOTALES, type Totales } from '@/emission/builders/totalesDe';
import type {
  DocumentoLiquidado,
  DocumentoRelacionado,
  DTERequest,
  DTERequestItem,
  PagoDividido,
  RetencionDeLaSolicitud,
} from '@/lib/fiscal/documentos/solicitud';
import { montosDelMotor } from '@/lib/fiscal/precios/montosDelMotor';
import type { TipoDte } from '@/lib/fiscal/tiposDte';
import type { DatosDelComprador } from '@/validation/juzgarAutoEmision';

/** A line as the person composes it. What a calculator found out stays on it, and goes along. */
export interface ArticuloDelBorrador extends Omit<DTERequestItem, 'unitPrice'> {
  id: string;
  price: number;
  /** What the line comes to, for showing it. */
  total: number;
  fuel_price_all?: number;
  fuel_type?: string;
  hotel_nights?: number;
  hotel_daily_rate?: number;
  hotel_base_imponible?: number;
  hotel_resumen_tributo?: object;
}

export type NuevoArticulo = Omit<ArticuloDelBorrador, 'id' | 'total'> & { id?: string };

/** A referenced document, with what the app wants to know of it besides. */
export interface ReferenciaDelBorrador extends DocumentoRelacionado {
  totalOriginal?: number;
  receptorNit?: string | null;
  /** Its buyer, a large taxpayer, kept back 1 %. */
  retuvoIva?: boolean;
  /** It was paid at once: what a note takes off it may go back to the client. */
  alContado?: boolean;
}

export type LiquidadoDelBorrador = DocumentoLiquidado & { id: string };

export interface Borrador extends Totales {
  /** The row that its document is stored in, whatever happens on the way. */
  dte_id: string;
  document_type: TipoDte;
  status: 'draft' | 'submitting' | 'submitted' | 'error';
  /** It was sent, or saved: the backend may hold it, and its money. */
  intentado: boolean;
  /** The refused document whose money this one takes over: it says no less, and the rest is still to be paid. */
  rehace: string | null;

  client_name: string;
  client_tipo_documento: string;
  /** The number of every identity document but the DUI. */
  client_nit: string;
  client_dui: string;
  client_nrc: string;
  client_cod_actividad: string;
  client_desc_actividad: string;
  client_phone: string;
  client_email: string;
  /** Names, not codes. */
  client_departamento: string;
  client_municipio: string;
  client_distrito: string;
  client_direccion: string;
  client_is_gc: boolean;
  client_cod_pais: string;
  client_nombre_pais: string;
  client_cod_domiciliado: number;
  client_tipo_persona: number;
  client_tipo_establecimiento: string;

  items: ArticuloDelBorrador[];
  retention_items: RetencionDeLaSolicitud[];
  lc_items: LiquidadoDelBorrador[];
  dcl_summary: DTERequest['dclSummary'];
  extension_entrega: DTERequest['extensionEntrega'];
  documentos_relacionados: ReferenciaDelBorrador[];
  venta_tercero: { nit: string; nombre: string } | null;

  payment_condition: number;
  payment_method: string;
  payment_reference: string | null;
  pagos_divididos: PagoDividido[] | null;
  propina_centavos: number;
  observaciones: string | null;
  enable_iva_retenido: boolean;
  enable_retencion_renta: boolean;
  renta_rate: number;

  cod_incoterms: string;
  desc_incoterms: string;
  flete: number;
  seguro: number;
  tipo_item_expor: number;
  bien_titulo: string;

  /** Money that the register took before the document: it is linked to it, never noted again. */
  cobro_prepaid: boolean;
  pagado: LoPagado | null;
  payment_id: string | null;
  payment_ids: string[] | null;
  channel: string;
  /** The restaurant account that this document closes. */
  mesa_cuenta_id: string | null;
  /** Names the money that was taken for it at this till. */
  cobro_id: string | null;
  /** Named for this sale; otherwise the usual rule finds the place. */
  location_id: string | null;
}

/** A draft as it stood when its money was taken. */
export type LoPagado = Pick<
  Borrador,
  'total' | 'payment_condition' | 'payment_method' | 'pagos_divididos'
>;

/** Donors are at home here unless somebody says otherwise. */
const DONANTE = { client_cod_pais: 'SV', client_nombre_pais: 'El Salvador' };

export const borradorNuevo = (document_type: TipoDte, dte_id: string): Borrador => ({
  dte_id,
  document_type,
  status: 'draft',
  intentado: false,
  rehace: null,
  client_name: '',
  client_tipo_documento: '36',
  client_nit: '',
  client_dui: '',
  client_nrc: '',
  client_cod_actividad: '',
  client_desc_actividad: '',
  client_phone: '',
  client_email: '',
  client_departamento: '',
  client_municipio: '',
  client_distrito: '',
  client_direccion: '',
  client_is_gc: false,
  client_cod_pais: '',
  client_nombre_pais: '',
  ...(document_type === '15' && DONANTE),
  client_cod_domiciliado: 1,
  client_tipo_persona: 1,
  client_tipo_establecimiento: '02',
  items: [],
  retention_items: [],
  lc_items: [],
  dcl_summary: null,
  extension_entrega: null,
  documentos_relacionados: [],
  venta_tercero: null,
  payment_condition: 1,
  payment_method: '01',
  payment_reference: null,
  pagos_divididos: null,
  propina_centavos: 0,
  observaciones: null,
  enable_iva_retenido: false,
  enable_retencion_renta: false,
  renta_rate: 0.1,
  cod_incoterms: '',
  desc_incoterms: '',
  flete: 0,
  seguro: 0,
  tipo_item_expor: 1,
  bien_titulo: '01',
  cobro_prepaid: false,
  pagado: null,
  payment_id: null,
  payment_ids: null,
  channel: 'directo',
  mesa_cuenta_id: null,
  cobro_id: null,
  location_id: null,
  ...SIN_TOTALES,
});

/** The client fields of a draft, as the rules of a paid sale read them. */
export const compradorDe = (b: Partial<Borrador>): DatosDelComprador => ({
  nombre: b.client_name,
  numDocumento: b.client_dui || b.client_nit,
  nit: b.client_nit,
  codActividad: b.client_cod_actividad,
  descActividad: b.client_desc_actividad,
  direccion: {
    departamento: b.client_departamento,
    municipio: b.client_municipio,
    distrito: b.client_distrito,
    complemento: b.client_direccion,
  },
  correo: b.client_email,
  telefono: b.client_phone,
});

export const conTotal = (
  articulo: Omit<ArticuloDelBorrador, 'total'>,
  tipo: TipoDte,
): ArticuloDelBorrador => ({
  ...articulo,
  total:
    montosDelMotor(articulo)?.total ??
    lineaSegunTipo({ ...articulo, unitPrice: articulo.price }, tipo).venta,
});

const DEL_CALCULADOR = /^(_hotelItem$|hotel_|fuel_|gallons_input$|total_paid$)/;

/** A line without what a calculator found out: it is totalled from its price and the rates. */
export const sinCalculador = (
  articulo: ArticuloDelBorrador,
  tipo: TipoDte,
  salvo: Partial<ArticuloDelBorrador> = {},
): ArticuloDelBorrador => {
  const suyo = Object.entries(articulo).filter(
    ([campo]) => campo in salvo || !DEL_CALCULADOR.test(campo),
  );
  return conTotal(Object.fromEntries(suyo) as unknown as ArticuloDelBorrador, tipo);
};

/** A calculator's figures belong to the quantity, price and discount that it found. */
export function cambiarArticulo(
  articulo: ArticuloDelBorrador,
  cambios: Partial<ArticuloDelBorrador>,
  tipo: TipoDte,
): ArticuloDelBorrador {
  const otro = { ...articulo, ...cambios };
  const mismo = (['quantity', 'price', 'discount'] as const).every(
    (campo) => (otro[campo] || 0) === (articulo[campo] || 0),
  );
  return mismo ? conTotal(otro, tipo) : sinCalculador(otro, tipo, cambios);
}

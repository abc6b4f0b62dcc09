/** What the generated `Database.ts` is put together from, and what the database can't tell of itself. */

import type { TramoDeNumeros } from '../caja/correlativos';
import type { CifrasDelTurno } from '../caja/corteDeTurno';
import type { DocumentoDte } from '../fiscal/documentos/documento';
import type { DocumentoFSV } from '../fiscal/documentos/documentoFSV';
import type { RespuestaDelMH } from '../fiscal/documentos/respuestaDelMH';
import type { CierreDeVenta, DTERequest } from '../fiscal/documentos/solicitud';
import type { ResumenDeCliente } from '../ventas/historialDelCliente';
import type { VentasDeHoy } from '../ventas/resumirVentas';

type Json = string | number | boolean | null | Json[] | { [clave: string]: Json | undefined };

/**
 * Shapes of JSON values, by "table.column", "procedure.column" or "procedure". None is made of rows,
 * whose types are made of these: `dia_de_caja` gets its own where it is read.
 */
interface FormasJson {
  cerrar_cuenta_de_mesa: { ok: boolean; error: string | null };
  anular_fsv: { correlativo: number; requiere_correccion: boolean };
  /** Today, the places whose drawer of last night is still open, and cash that may lie beside the open drawers. */
  cajas_abiertas: {
    hoy: string;
    de_anoche: (string | null)[];
    ya_contadas: (string | null)[];
    de_antes: { location_id: string | null; queda: number; fondo: number }[];
  };
  cierres_que_ceden: string[];
  cobros_por_metodo: { method: string; amount: number }[];
  'companies.fiscal_capabilities': Record<string, boolean | string>;
  'companies.pdf_config': Record<string, boolean>;
  dias_con_ventas: string[];
  desglose_de_documentos: {
    estados: { status: string; cuenta: number; ventas: number }[];
    horas: { hora: number; cuenta: number }[];
    vendedores: { id: string | null; ventas: number; documentos: number }[];
    lugares: {
      id: string | null;
      nombre: string | null;
      aceptadas: boolean;
      ventas: number;
      documentos: number;
    }[];
  };
  'dte_events.event_json': { resumen?: object };
  'dte_events.metadata': Record<string, unknown>;
  'dtes.dte_json': DocumentoDte;
  'dtes.items': unknown;
  'dtes.mh_response': RespuestaDelMH;
  'dtes.solicitud': DTERequest;
  emitir_fsv: {
    id: string;
    token: string | null;
    correlativo: number | string;
    serie: string | null;
    resolucion: string | null;
    rango_desde: number | string;
    rango_hasta: number | string;
    fecha_emision: string;
    fecha_sv: string;
    total: number | string;
    documento: DocumentoFSV;
  };
  cifras_de_la_contingencia: { documentos: number; transmitidos: number; sellados: number };
  // `en_caja`: the account that is at somebody else's register.
  liberar_mesa: { ok: boolean; error: string | null; en_caja?: string };
  encargos_a_medias: {
    /** The sale that it began as, and those of its rest. The last one is still to be charged. */
    ventas: string[];
    total: number;
    /** What was ordered and by whom. */
    venta: unknown;
    desde: string;
    /** What its rest leaves out: with a document, or paid and waiting for another one. */
    documentado: number;
    /** The first that stands. */
    documento: string | null;
    /** With documents or without. */
    cobrado: number;
  }[];
  'fsv_documentos.documento': DocumentoFSV & { cliente?: { nombre?: string } };
  ingresos_por_dia: { dia: string; ventas: number; documentos: number }[];
  estado_de_las_ventas: {
    /** The id that was asked for. */
    venta: string;
    /** The document that has it: out, or on its way to the authority. */
    documento: {
      id: string;
      tipo: string;
      numero: string | null;
      salio: boolean;
      cierre: CierreDeVenta | null;
    } | null;
    /** The authority refused a document of it. */
    rechazada: boolean;
    /** Its document was invalidated on a later day than it was paid: only a person knows where the money is. */
    anulada: boolean;
    /** What came in with its documents, and was not handed back. */
    monto: number;
    devuelto: number;
    /** How much of it would leave today's drawer as a withdrawal, were it handed back now. */
    retiro: number;
    pagos: string[];
    desde: string | null;
    lugar: string | null;
  }[];
  jornadas_del_equipo: {
    user_id: string;
    name: string;
    days: number;
    entries: number;
    hours: number;
    avgInMin: number;
    avgOutMin: number | null;
  }[];
  mi_eliminacion: { se_borra_el: string | null };
  numeros_del_rango: TramoDeNumeros[];
  numeros_emitidos: { serie: string; tramos: TramoDeNumeros[] }[];
  pagos_por_devolver: {
    id: string;
    location_id: string | null;
    amount: number;
    payment_method: string;
    created_at: string;
  }[];
  'payment_intents.solicitud': DTERequest;
  productos_y_tributos: {
    productos: { product_name: string; quantity_sold: number; total_revenue: number }[];
    tributos: { codigo: string; descripcion: string; total: number }[];
  };
  'products.tributos_especificos': { codigo: string }[];
  resumen_de_clientes: Record<string, ResumenDeCliente>;
  ventas_de_mi_turno: CifrasDelTurno;
  ventas_del_dia: VentasDeHoy;
}

export type Forma<Nombre> = Nombre extends keyof FormasJson ? FormasJson[Nombre] : Json;

/** Any value may be written into a JSON column: an interface never counts as `Json`. */
type Escrita<Fila, DeJson> = { [C in keyof Fila]?: C extends DeJson ? unknown : Fila[C] };

export type Tabla<Fila, Obligatorias extends keyof Fila, DeJson, Relationships> = {
  Row: Fila;
  Insert: Escrita<Fila, DeJson> & { [C in Obligatorias]: C extends DeJson ? unknown : Fila[C] };
  Update: Escrita<Fila, DeJson>;
  Relationships: Relationships;
};

export type Vista<Fila, Relationships> = { Row: Fila; Relationships: Relationships };

export type Clave<Nombre, Columnas, Destino, ColumnasDelDestino, Unica> = {
  foreignKeyName: Nombre;
  columns: Columnas;
  isOneToOne: Unica;
  referencedRelation: Destino;
  referencedColumns: ColumnasDelDestino;
};

import type { Fila, Leida } from '../api/filas';
import { TIPO_OE_CONTROL_INTERNO, TIPO_OE_FSV } from '../fiscal/catalogos/operacionesEspeciales';
import { comoNumero } from '../utils/comoNumero';
import { round2 } from '../utils/dinero/round2';
import { sumarMontos } from '../utils/dinero/sumarMontos';
import { textoONull } from '../utils/texto/textoONull';
import type { DiaDeCaja } from './armarDiaDeCaja';
import { type Cajon, type CuadreDelDia, cuadreDelDia, efectivoEsperado } from './cuadre';
import { desfaseDe } from './noche';
import { rangoDelDia } from './rangoDelDia';

const PROPIAS =
  'id, fecha, location_id, tipo_documento, doc_del, doc_al, cantidad, venta_gravada, venta_exenta, venta_no_sujeta, efectivo, tarjeta, transferencia, digital, credito, desconocido, fondo_inicial, retiros, efectivo_contado, hasta, desfase, notas, cerrado_por, dte_event_id';
export const COLUMNAS_CIERRE = `${PROPIAS}, dte_events(status)` as const;

/** One place's close of one day, with the declaration that covers it. */
export type Cierre = Leida<'cierres_caja', typeof PROPIAS> & {
  dte_events: Pick<Fila<'dte_events'>, 'status'> | null;
};

export const totalVendido = (
  cierre: Pick<Cierre, 'venta_gravada' | 'venta_exenta' | 'venta_no_sujeta'>,
): number =>
  sumarMontos(
    [cierre.venta_gravada, cierre.venta_exenta, cierre.venta_no_sujeta],
    (monto) => monto,
  );

type DelCajon = Pick<Cierre, 'tipo_documento' | 'fondo_inicial' | 'efectivo' | 'retiros'> &
  Partial<Pick<Cierre, 'desfase'>>;

/** Whether the app knows a close's sales. A register's tickets stand in no other row. */
const tieneFilas = ({ tipo_documento }: Pick<Cierre, 'tipo_documento'>, dia: DiaDeCaja): boolean =>
  tipo_documento !== TIPO_OE_CONTROL_INTERNO && dia.resumen.ventas.length > 0;

/** What sales had put into the drawer by that evening, whatever went back to a customer on a later day. */
const efectivoDeEsaNoche = ({ resumen, devueltoDespues }: DiaDeCaja): number =>
  round2(resumen.porDestino.caja + devueltoDespues);

/** A day's drawer, as its rows tell it. */
export const cajonDelDia = (dia: DiaDeCaja): Cajon => ({
  fondoInicial: dia.resumen.fondoInicial,
  efectivo: efectivoDeEsaNoche(dia),
  desfase: desfaseDe(dia.noche),
  retiros: dia.resumen.retiros,
});

/**
 * The drawer of a close: as it was stored, or as the rows of its day tell it. What they cannot tell
 * stays the close's own: a float or withdrawals that were only typed into it, and the cash of sales
 * that the app does not know.
 */
export function cajonDelCierre(cierre: DelCajon, dia?: DiaDeCaja): Cajon {
  return {
    fondoInicial: dia?.fondo ? dia.resumen.fondoInicial : comoNumero(cierre.fondo_inicial),
    efectivo:
      dia && tieneFilas(cierre, dia) ? efectivoDeEsaNoche(dia) : comoNumero(cierre.efectivo),
    desfase:
      dia && cierre.tipo_documento !== TIPO_OE_CONTROL_INTERNO
        ? desfaseDe(dia.noche)
        : comoNumero(cierre.desfase),
    // What nobody had noted is typed at the close, on top of the rest.
    retiros: Math.max(dia?.resumen.retiros ?? 0, comoNumero(cierre.retiros)),
  };
}

export const cuadreDelCierre = (
  cierre: DelCajon & Pick<Cierre, 'efectivo_contado'>,
  dia?: DiaDeCaja,
): CuadreDelDia =>
  cuadreDelDia({
    esperado: efectivoEsperado(cajonDelCierre(cierre, dia)),
    contado: cierre.efectivo_contado,
  });

const TARJETAS = ['02', '03'];

/**
 * What a day comes to in the columns of a close. Whatever is neither cash nor card is a transfer there,
 * a wallet's money too; a form that nobody stated has no column.
 */
export function columnasDelDia(dia: DiaDeCaja) {
  const { total, porDestino, porMetodo, fondoInicial, retiros } = dia.resumen;
  const tarjeta = sumarMontos(porMetodo, ({ codigo, monto }) => TARJETAS.includes(codigo) && monto);
  return {
    venta_gravada: total,
    efectivo: efectivoDeEsaNoche(dia),
    tarjeta,
    transferencia: round2(porDestino.banco + porDestino.digital - tarjeta),
    /** Null when none was noted. */
    fondo_inicial: dia.fondo && fondoInicial,
    retiros,
  };
}

/**
 * What a close came to when it was stored, once its day comes to something else: it has sold or voided
 * since. A register's tickets stand in no row.
 */
export function totalAlCerrar(
  cierre: Parameters<typeof totalVendido>[0] & Pick<Cierre, 'tipo_documento'>,
  dia: DiaDeCaja,
): number | null {
  const total = totalVendido(cierre);
  const difiere = tieneFilas(cierre, dia) && total !== dia.resumen.total;
  return difiere ? total : null;
}

/** The range that a close declares, with the day's receipts that were issued after it. */
function recibosDelCierre(
  { fecha, tipo_documento, doc_del, doc_al }: Cierre,
  { fsv }: DiaDeCaja,
): Partial<Pick<Cierre, 'tipo_documento' | 'doc_del' | 'doc_al'>> {
  const suyos = fsv.filter(({ fecha_sv }) => fecha_sv === fecha);
  if (suyos.length === 0) return {};
  const guardados = tipo_documento ? [doc_del, doc_al] : [];
  const { desde, hasta } = rangoDelDia([
    ...guardados,
    ...suyos.map(({ correlativo }) => correlativo),
  ]);
  return { tipo_documento: TIPO_OE_FSV, doc_del: String(desde), doc_al: String(hasta) };
}

/** What a recount stores beside the count: the drawer, the total and the receipts that it was judged by. */
export function columnasDelReconteo(cierre: Cierre, dia: DiaDeCaja) {
  const { fondoInicial: fondo_inicial, efectivo, desfase, retiros } = cajonDelCierre(cierre, dia);
  const { hasta } = dia.noche;
  if (!tieneFilas(cierre, dia)) return { hasta, desfase };
  const { venta_gravada: total, tarjeta, transferencia } = columnasDelDia(dia);
  // What somebody has set apart as exempt stays apart.
  const venta_exenta = Math.min(cierre.venta_exenta, total);
  const venta_no_sujeta = Math.min(cierre.venta_no_sujeta, round2(total - venta_exenta));
  const venta_gravada = round2(total - venta_exenta - venta_no_sujeta);
  return {
    venta_gravada,
    venta_exenta,
    venta_no_sujeta,
    efectivo,
    tarjeta,
    transferencia,
    fondo_inicial,
    retiros,
    hasta,
    desfase,
    ...recibosDelCierre(cierre, dia),
  };
}

/** It has reached the authority, and nothing of it changes any more. */
export const estaDeclarado = ({ dte_events }: Pick<Cierre, 'dte_events'>): boolean =>
  dte_events?.status === 'accepted';

/** Where the declaration of a close stands; null while it has none. */
export function estadoDelEvento(cierre: Pick<Cierre, 'dte_events' | 'dte_event_id'>) {
  if (estaDeclarado(cierre)) return { texto: 'Aceptado por el MH', tono: 'ok' } as const;
  if (cierre.dte_events?.status === 'rejected')
    return { texto: 'Rechazado por el MH', tono: 'mal' } as const;
  return cierre.dte_event_id ? ({ texto: 'Pendiente en el MH', tono: 'espera' } as const) : null;
}

export const nombreDelLugar = (
  { location_id }: { location_id: string | null },
  lugares: readonly { id: string; name: string }[],
): string => lugares.find(({ id }) => id === location_id)?.name ?? 'Sin local';

const CIERRE_AUTOMATICO = 'Cierre automático';

/** Made by the backend at midnight, though somebody may have counted or edited it since. */
export const esAutomatico = ({
  cerrado_por,
  notas,
}: Pick<Cierre, 'cerrado_por' | 'notas'>): boolean =>
  quienCerro({ cerradoPor: cerrado_por, notas }).automatico;

interface Firmas {
  cerradoPor: string | null;
  notas: string | null;
  ownerId?: string | null;
  ownerNombre?: string | null;
  /** Names of the team, by user id. */
  empleados?: Readonly<Record<string, string>>;
}

export function quienCerro({ cerradoPor, notas, ownerId, ownerNombre, empleados }: Firmas) {
  if (!cerradoPor || notas?.startsWith(CIERRE_AUTOMATICO))
    return { automatico: true, nombre: CIERRE_AUTOMATICO };
  const nombre =
    cerradoPor === ownerId
      ? (textoONull(ownerNombre) ?? 'Dueño')
      : (textoONull(empleados?.[cerradoPor]) ?? 'Cerrado a mano');
  return { automatico: false, nombre };
}

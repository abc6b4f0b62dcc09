import { round2 } from '../utils/dinero/round2';
import { sumarMontos } from '../utils/dinero/sumarMontos';
import type { DocumentoDelDia, FilasDelDia } from './filasDelDia';
import { esMovimientoDeCaja } from './movimientos';
import { resumirDia } from './resumirDia';

/**
 * The rows of one place; no place is one too. A payment without place follows its document, a receipt its
 * payment.
 */
export function filasDelLugar(filas: FilasDelDia, lugar: string | null): FilasDelDia {
  const esDeAqui = ({ location_id }: { location_id: string | null }) => location_id === lugar;
  const dtes = filas.dtes.filter(esDeAqui);
  const suyos = new Set(dtes.map(({ id }) => id));
  const pagos = filas.pagos.filter((pago) =>
    pago.dte_id && !pago.location_id ? suyos.has(pago.dte_id) : esDeAqui(pago),
  );
  const cobrados = new Set(pagos.map(({ fsv_documento_id }) => fsv_documento_id));
  return {
    dtes,
    pagos,
    fsv: filas.fsv.filter((recibo) => esDeAqui(recibo) || cobrados.has(recibo.id)),
    aparte: filas.aparte?.filter(esDeAqui),
  };
}

/** A document that was paid at several places has a row for each: here they are one. */
function unirPorDocumento(dtes: readonly DocumentoDelDia[]): DocumentoDelDia[] {
  const unidos = new Map<string, DocumentoDelDia>();
  for (const dte of dtes) {
    const otro = unidos.get(dte.id);
    const junto = otro && {
      total: round2(otro.total + dte.total),
      pagos: [otro.pagos, dte.pagos].flat(),
    };
    unidos.set(dte.id, { ...dte, ...junto });
  }
  return [...unidos.values()];
}

export type DiaDeCaja = ReturnType<typeof armarDiaDeCaja>;

/** A day's rows with its sales set apart from the drawer's movements, and their summary. */
export function armarDiaDeCaja(
  { dtes: partes, pagos: todos, fsv, aparte = [] }: FilasDelDia,
  nombres?: Readonly<Record<string, string>>,
) {
  const dtes = unirPorDocumento(partes);
  const pagos = todos.filter(({ payment_method }) => !esMovimientoDeCaja(payment_method));
  const movimientos = todos.filter(({ payment_method }) => esMovimientoDeCaja(payment_method));
  const fondos = movimientos.filter(({ payment_method }) => payment_method === 'fondo_inicial');
  const salidas = movimientos.filter(({ payment_method }) => payment_method !== 'fondo_inicial');
  /** A float that was corrected is a new row: the newest counts. Null when none was noted. */
  const fondo = fondos.at(-1) ?? null;
  const retiros = sumarMontos(salidas, ({ amount }) => amount);
  return {
    dtes,
    pagos,
    fsv,
    fondo,
    huboRetiros: salidas.length > 0,
    /** Cash that was still in the drawer that evening: its sale was undone on a later day. */
    devueltoDespues: sumarMontos(aparte, ({ devuelto }) => devuelto),
    /** Cash beside the sales, which no close expects. */
    propinas: sumarMontos(aparte, ({ propinas }) => propinas),
    resumen: resumirDia({ dtes, pagos, fsv, fondoInicial: fondo?.amount, retiros, nombres }),
  };
}

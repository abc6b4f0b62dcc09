import { round2 } from '../utils/dinero/round2';
import { sumarMontos } from '../utils/dinero/sumarMontos';
import type { DocumentoDelDia, FilasDelDia, Noche } from './filasDelDia';
import { esMovimientoDeCaja } from './movimientos';
import { resumirDia } from './resumirDia';

/**
 * The rows of some places; no place is one too. A payment without place follows its document, a receipt its
 * payment.
 */
export function filasDeLugares(
  filas: FilasDelDia,
  esSuyo: (lugar: string | null) => boolean,
): FilasDelDia {
  const esDeAqui = ({ location_id }: { location_id: string | null }) => esSuyo(location_id);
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

export const filasDelLugar = (filas: FilasDelDia, lugar: string | null): FilasDelDia =>
  filasDeLugares(filas, (uno) => uno === lugar);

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

/** Each place's rows of its own one of two days. */
export function filasDeCadaLugar(
  unas: FilasDelDia,
  otras: FilasDelDia,
  deOtras: readonly (string | null)[],
): FilasDelDia {
  const uno = filasDeLugares(unas, (lugar) => !deOtras.includes(lugar));
  const otro = filasDeLugares(otras, (lugar) => deOtras.includes(lugar));
  return {
    dtes: [...uno.dtes, ...otro.dtes],
    pagos: [...uno.pagos, ...otro.pagos],
    fsv: [...uno.fsv, ...otro.fsv],
    aparte: [uno.aparte ?? [], otro.aparte ?? []].flat(),
  };
}

const ultimoDe = (instantes: readonly (string | null)[]): string | null =>
  instantes.reduce((uno, otro) => ((otro ?? '') > (uno ?? '') ? otro : uno), null);

const juntarNoches = (noches: readonly Noche[]): Noche => ({
  hasta: ultimoDe(noches.map(({ hasta }) => hasta)),
  contado: noches.some(({ contado }) => contado),
  despues: sumarMontos(noches, ({ despues }) => despues),
  ultima: ultimoDe(noches.map(({ ultima }) => ultima)),
  antes: sumarMontos(noches, ({ antes }) => antes),
});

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
  /** A float that was corrected is a new row: each place's newest counts. */
  const vigentes = [...new Map(fondos.map((fondo) => [fondo.location_id, fondo])).values()];
  const retiros = sumarMontos(salidas, ({ amount }) => amount);
  return {
    dtes,
    pagos,
    fsv,
    /** The first that was noted: then the drawer opened. */
    fondo: fondos[0] ?? null,
    /** Cash that was still in the drawer that evening: its sale was undone on a later day. */
    devueltoDespues: sumarMontos(aparte, ({ devuelto }) => devuelto),
    /** Cash beside the sales, which no close expects. */
    propinas: sumarMontos(aparte, ({ propinas }) => propinas),
    noche: juntarNoches(aparte),
    resumen: resumirDia({
      dtes,
      pagos,
      fsv,
      fondoInicial: sumarMontos(vigentes, ({ amount }) => amount),
      retiros,
      nombres,
    }),
  };
}

/** When one account may be closed alone, and what releasing a table closes. */
import type { Fila } from '@/lib/api/filas';
import type { Cuenta, Linea } from './filas';
import { CUENTA_QUE_NO_ESTA, monto } from './textos';
import { sumar, type Totales } from './totales';

export type MotivoDeCierre = NonNullable<Fila<'mesa_cuentas'>['motivo_cierre']>;

/**
 * `todas_pagaron` explains nothing about an account without a document, so it counts the same as
 * no reason.
 */
const explicaAlgo = (motivo: MotivoDeCierre | null) => !!motivo && motivo !== 'todas_pagaron';

export function cierreDeUnaCuenta(
  cuentaId: string,
  cuentas: readonly Cuenta[],
  lineas: readonly Linea[],
): { puede: boolean; porQueNo: string | null; lineas: string[] } {
  const no = (porQueNo: string) => ({ puede: false, porQueNo, lineas: [] });
  const cuenta = cuentas.find(({ id }) => id === cuentaId);
  if (!cuenta) return no(CUENTA_QUE_NO_ESTA);
  // A shared line blocks the closing while another account in `cuentas` is also on it, so
  // `cuentas` must hold just the open ones. If the other sharers are gone, nobody's part can rise
  // and the line is ignored. Whether the account has a document plays no role here.
  const compartidas = lineas.filter(
    (linea) =>
      !linea.cuentaId &&
      linea.compartidaCon.includes(cuentaId) &&
      cuentas.some(({ id }) => id !== cuentaId && linea.compartidaCon.includes(id)),
  );
  if (compartidas.length === 1)
    return no(
      `«${cuenta.nombre}» comparte «${compartidas[0]!.descripcion}» con otra cuenta abierta. Cerrarla sola le subiría la parte a quien queda. Cobra las dos y libera la mesa.`,
    );
  if (compartidas.length > 1)
    return no(
      `«${cuenta.nombre}» comparte ${compartidas.length} platos con otras cuentas abiertas. Cerrarla sola les subiría la parte. Cobra las que comparten y libera la mesa.`,
    );
  // Lists the lines that name this account as owner; a shared line is not among them, even when it
  // no longer blocks.
  const propias = lineas.filter((linea) => linea.cuentaId === cuentaId);
  return { puede: true, porQueNo: null, lineas: propias.map(({ id }) => id) };
}

/** An account without a document needs a reason, whatever it consumed. */
export function cierresDeLiberacion(cuentas: readonly Cuenta[], motivo: MotivoDeCierre | null) {
  const conDocumento = cuentas.filter(({ dteId }) => dteId).map(({ id }) => id);
  const sinDocumento = cuentas.filter(({ dteId }) => !dteId).map(({ id }) => id);
  const faltan = sinDocumento.length;
  // With no account lacking a document, even a null reason will do.
  const puede = faltan === 0 || explicaAlgo(motivo);
  const cuantas = faltan === 1 ? 'Una cuenta se queda' : `${faltan} cuentas se quedan`;
  return {
    conDocumento,
    sinDocumento,
    motivoSinDocumento: puede && faltan > 0 ? motivo : null,
    puede,
    porQueNo: puede ? null : `${cuantas} sin documento. Di qué pasó antes de liberar.`,
  };
}

/** A release weighed in money: how much would be left without a document. */
export function planDeLiberacion(
  cuentas: readonly Cuenta[],
  { porCuenta, centavosHuerfanos }: Totales,
  motivo: MotivoDeCierre | null,
) {
  const consumo = ({ id }: Cuenta) => porCuenta.get(id) ?? 0;
  const cuentasSinPagar = cuentas.filter((cuenta) => !cuenta.dteId && consumo(cuenta) > 0);
  // Lines without an owner belong to no account's consumption, so they are added apart: 850 unpaid
  // by Beto plus 300 orphaned gives 1150, and the warning shows that sum beside his name.
  const centavosSinDocumentar = sumar(cuentasSinPagar.map(consumo)) + centavosHuerfanos;
  const limpia = centavosSinDocumentar === 0;
  const nombres = cuentasSinPagar.map(({ nombre }) => nombre).join(', ');
  const detalle =
    cuentasSinPagar.length > 0
      ? `${nombres} — ${monto(centavosSinDocumentar)} sin documento.`
      : `${monto(centavosSinDocumentar)} en líneas sin dueño.`;
  const advertencia = explicaAlgo(motivo)
    ? `Se va a liberar con ${detalle} Queda registrado a tu nombre.`
    : `No se puede liberar: ${detalle} Elige qué pasó antes de continuar.`;
  // `puedeLiberar` holds when exactly one of the two is true: the table is clean, or a reason
  // explains the gap. A reason given for a clean table is therefore refused as well.
  return {
    limpia,
    cuentasSinPagar,
    centavosSinDocumentar,
    puedeLiberar: limpia !== explicaAlgo(motivo),
    advertencia: limpia ? null : advertencia,
    exigeConstancia: !limpia,
  };
}

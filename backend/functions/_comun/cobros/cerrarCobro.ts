import { entorno } from '../entorno';
import { conCuenta, cuentasDe } from '../wompi/cuenta';
import { desactivarEnlace } from '../wompi/enlaces';
import type { Cobro } from './Cobro';

/** Whether the gateway has said that the charge's link takes no more money. */
export async function desactivar({ company_id, llaves_id, id_enlace }: Cobro): Promise<boolean> {
  if (!id_enlace) return true;
  // Keys are often replaced because the gateway no longer takes the old ones.
  for (const cuenta of await cuentasDe(company_id, llaves_id)) {
    const hecho = await conCuenta(cuenta, (ficha) => desactivarEnlace(ficha, id_enlace));
    if (hecho !== 'sinPermiso') return hecho !== null;
  }
  return false;
}

/** Ends a charge that still waits; false when it had ended otherwise. */
export async function cerrarCobro(id: string, status: 'cancelled' | 'declined'): Promise<boolean> {
  const cerrados = await entorno().consulta(
    `update public.payment_intents set status = $2 where id = $1 and status = 'pending' returning id`,
    [id, status],
  );
  return cerrados.length > 0;
}

/** The link goes first: a charge that reads as cancelled cannot be paid. */
export const cancelar = async (cobro: Cobro): Promise<boolean> =>
  (await desactivar(cobro)) && cerrarCobro(cobro.id, 'cancelled');

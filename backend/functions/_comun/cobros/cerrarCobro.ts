import { entorno } from '../entorno';
import { conCuenta, cuentasDe } from '../wompi/cuenta';
import { desactivarEnlace } from '../wompi/enlaces';
import type { DeWompi } from '../wompi/servicio';
import type { Cobro } from './Cobro';

/** Asks the gateway about a charge's link, in the name of its business. Null: no answer. */
export async function sobreSuEnlace<T>(
  { company_id, llaves_id, id_enlace }: Pick<Cobro, 'company_id' | 'llaves_id' | 'id_enlace'>,
  pedir: (ficha: string, id: string) => Promise<DeWompi<T>>,
): Promise<{ cuerpo: T } | null> {
  // Keys are often replaced because the gateway no longer takes the old ones.
  for (const cuenta of await cuentasDe(company_id, llaves_id)) {
    const hecho = await conCuenta(cuenta, (ficha) => pedir(ficha, id_enlace!));
    if (hecho !== 'sinPermiso') return hecho;
  }
  return null;
}

/** Whether the gateway has said that the charge's link takes no more money. */
export const desactivar = async (cobro: Parameters<typeof sobreSuEnlace>[0]): Promise<boolean> =>
  !cobro.id_enlace || (await sobreSuEnlace(cobro, desactivarEnlace)) !== null;

/** Ends a charge that still waits; false when it had ended otherwise. */
export async function cerrarCobro(id: string, status: 'cancelled' | 'declined'): Promise<boolean> {
  const cerrados = await entorno().consulta(
    `update public.payment_intents set status = $2 where id = $1 and status = 'pending' returning id`,
    [id, status],
  );
  return cerrados.length > 0;
}

import { entorno } from '../entorno';
import { negocioDe } from '../hacienda/negocioDe';
import { pagosDelEnlace } from '../wompi/enlaces';
import type { Cobro } from './Cobro';
import { cerrarCobro, desactivar, sobreSuEnlace } from './cerrarCobro';
import { emitirCobrosDe } from './emitirCobros';
import { esPorSuMonto, recibirPago } from './recibirPago';

const A_LA_VEZ = 20;

/** Notes the money whose notice never came. False when the gateway did not say. */
async function consultar(cobro: Cobro): Promise<boolean> {
  if (!cobro.id_enlace) return true;
  const pagos = await sobreSuEnlace(cobro, pagosDelEnlace);
  for (const pago of pagos?.cuerpo ?? [])
    if (esPorSuMonto(cobro, pago)) await recibirPago(cobro, pago);
  return pagos !== null;
}

/**
 * The link goes first, and what it took until then is asked for: a charge that reads as cancelled was not
 * paid. When only the second answer is missing, the clock asks again.
 */
export async function cancelar(cobro: Cobro): Promise<boolean> {
  if (!(await desactivar(cobro))) return false;
  await consultar(cobro);
  return cerrarCobro(cobro.id, 'cancelled');
}

/** An owner who leaves charges no more: the links that somebody could still pay go with the request. */
export async function cancelarLosDeQuienSeVa(persona: string): Promise<void> {
  const cobros = await entorno().consulta<Cobro>(
    `update public.payment_intents i set consultar_en = now()
       from public.companies c join privado.eliminaciones e on e.user_id = c.owner_id
      where c.owner_id = $1 and i.company_id = c.id and i.status = 'pending' returning i.*`,
    [persona],
  );
  await Promise.all(cobros.slice(0, A_LA_VEZ).map(cancelar));
}

async function ponerAlDia(cobro: Cobro): Promise<void> {
  if (cobro.status === 'pending' && (await negocioDe(cobro.company_id)).enEliminacion)
    return void (await cancelar(cobro));
  if (!(await consultar(cobro))) return;
  await entorno().consulta(
    `update public.payment_intents set consultar_en = null
      where id = $1 and status = $2 and status <> 'pending'`,
    [cobro.id, cobro.status],
  );
  await emitirCobrosDe(cobro.company_id);
}

/**
 * Asks for the charges whose time has come: less and less often while they wait, once more after their end.
 * The first of each business comes before anybody's second.
 */
export async function consultarCobros(): Promise<void> {
  const cobros = await entorno().consulta<Cobro>(
    `update public.payment_intents
        set consultar_en = case when created_at > now() - interval '3 days'
              then now() + greatest(interval '3 minutes', (now() - created_at) / 5) end
      where id = any (array(
        select id from privado.cobros_por_consultar join public.payment_intents i using (id)
         order by row_number() over (partition by i.company_id order by i.consultar_en), random() limit $1))
        and consultar_en <= now()
      returning *`,
    [A_LA_VEZ],
  );
  await Promise.all(
    cobros.map((cobro) =>
      ponerAlDia(cobro).catch((error) => console.error(`Cobro ${cobro.id}:`, error)),
    ),
  );
}

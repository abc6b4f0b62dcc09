import { entorno } from '../entorno';
import { porTurnos } from '../porTurnos';
import type { CobroConVenta } from './Cobro';
import { emitirCobro } from './emitirCobro';

/** A call ends well before a hosted function is cut off; the next pass goes on. */
const PLAZO_MS = 45_000;
const NEGOCIOS_A_LA_VEZ = 20;

async function reclamarElSiguiente(companyId: string): Promise<CobroConVenta | undefined> {
  // The view's conditions are checked again on the locked row, so a phone's claim of this instant wins.
  const [cobro] = await entorno().consulta<CobroConVenta>(
    `update public.payment_intents
        set reclamado_por = 'backend', reclamado_en = now(), reclamado_sesion = null
      where id = (select id from privado.cobros_por_emitir where company_id = $1
                   order by updated_at limit 1 for update skip locked)
      returning *`,
    [companyId],
  );
  return cobro;
}

/**
 * Issues a business's paid charges that are the backend's turn, one after the other: a rush of
 * payments must not become a rush at the authority. Whoever is at it already takes the new ones too.
 */
export async function emitirCobrosDe(companyId: string): Promise<void> {
  const hasta = Date.now() + PLAZO_MS;
  const emitirTodos = async () => {
    while (Date.now() < hasta) {
      const cobro = await reclamarElSiguiente(companyId);
      if (!cobro) break;
      await emitirCobro(cobro).catch((error) => console.error(`Cobro ${cobro.id}:`, error));
    }
  };
  const quedan = () =>
    entorno().consulta('select from privado.cobros_por_emitir where company_id = $1 limit 1', [
      companyId,
    ]);
  // Asked again after each turn: one that was paid as it ended found it still taken.
  while (Date.now() < hasta && (await quedan()).length > 0) {
    if ((await porTurnos(`cobros:${companyId}`, emitirTodos, 0)) === null) return;
  }
}

export async function emitirCobros(): Promise<void> {
  const negocios = await entorno().consulta<{ company_id: string }>(
    'select company_id from privado.cobros_por_emitir group by 1 order by min(updated_at) limit $1',
    [NEGOCIOS_A_LA_VEZ],
  );
  await Promise.all(negocios.map(({ company_id }) => emitirCobrosDe(company_id)));
}

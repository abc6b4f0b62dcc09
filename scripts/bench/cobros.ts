/** Two hundred links paid at once with no phone open: as many documents, and no gap in their numbers. */

import { setTimeout as esperar } from 'node:timers/promises';
import { conWompi, pagarCobro, pedirCobro, unaVenta } from '@/backend/pruebas/cobrosDePrueba';
import { negocioQueEmite } from '@/backend/pruebas/negocioDePrueba';
import { conDemo, cronometrar, mediana, recoger } from './banco';

const CUANTOS = 200;
const respaldo = await conDemo();
const { duena, empresa } = await negocioQueEmite(respaldo);
await conWompi(respaldo, empresa.id);

async function porCobrar(): Promise<string> {
  const { intentId } = await pedirCobro(duena.cliente, empresa.id, unaVenta(12.5));
  await duena.cliente
    .from('payment_intents')
    .update({ mode: 'cuenta_por_cobrar' })
    .eq('id', intentId);
  return intentId;
}
const pagar = (id: string) => pagarCobro(respaldo, id, { correo: `${id}@ejemplo.test` });
/**
 * Selects no columns, since only the number of rows matters, and one row is enough to know that
 * work remains.
 */
const quedan = () =>
  respaldo.base.consulta(
    'select from payment_intents where company_id = $1 and atendido_en is null limit 1',
    [empresa.id],
  );

const SUELTOS = 3;
/**
 * The charge is prepared outside the stopwatch; only its payment is timed.
 */
const uno = await mediana(async () => {
  const id = await porCobrar();
  return cronometrar(() => pagar(id));
}, SUELTOS);
const cobros: string[] = [];
// All charges exist before the clock starts, so the payments can leave together.
while (cobros.length < CUANTOS) cobros.push(await porCobrar());
/**
 * Time runs until no charge is left unattended, not just until the payments are answered. Looking
 * every 200 ms can add about that much, some 1 ms for each of the 200.
 */
const todos = await cronometrar(async () => {
  await Promise.all(cobros.map(pagar));
  while ((await quedan()).length > 0) await esperar(200);
});

/**
 * The three single payments left documents too, hence the subtractions: 203 accepted give 200.
 * Gaps compare the highest number with how many there are: 203 and 203 give 0, while a skipped
 * number would make it 204 and 1.
 */
const [cuenta] = await respaldo.base.consulta(
  `select count(*) filter (where status = 'accepted') - $2 as sellados,
          max(right(control_number, 15)::int) - count(distinct control_number) as huecos,
          (select count(dte_id) - $2 from payments where company_id = $1) as "pagos enlazados",
          count(email_sent_at) - $2 as correos
     from dtes where company_id = $1`,
  [empresa.id, SUELTOS],
);
console.table({
  'uno solo, ms': uno,
  [`${CUANTOS} a la vez, ms cada uno`]: Math.round(todos / CUANTOS),
  ...cuenta,
});
await recoger();

/**
 * A sale while others listen: alone, beside strangers who follow everything, beside ten busy businesses, and
 * beside one that stores 5,000 payments at once and hears of each.
 */
import { clienteComo } from '@/backend/pruebas/clienteDePrueba';
import { documentoFirmado } from '@/backend/pruebas/documentoDePrueba';
import { negocioQueEmite } from '@/backend/pruebas/negocioDePrueba';
import { type PersonaDePrueba, respaldoDePrueba } from '@/backend/pruebas/respaldoDePrueba';
import { insertar } from '@/backend/seed/crear';
import { cronometrar, mediana, recoger } from './banco';

/**
 * Times a sale, from signing a document to its submission, with different crowds subscribed to the
 * database's changes. The function con opens the listeners, waits until all are subscribed, sells
 * and closes them, so no round hears the one before. The last part overlaps on purpose: a bulk
 * insert, reads from the till and a payment of the till's own run side by side.
 */
const CUANTOS = 50;
const respaldo = await respaldoDePrueba();
const negocio = await negocioQueEmite(respaldo);

const vender = () =>
  mediana(
    () =>
      cronometrar(async () => {
        const { id: dteId } = await documentoFirmado(negocio);
        const body = { dteId, companyId: negocio.empresa.id, ambiente: '00' };
        const { data } = await negocio.duena.cliente.functions.invoke('submit-to-mh', { body });
        // A refused sale must stop the run, or it would be timed as a quick one.
        if (!data?.success) throw new Error(JSON.stringify(data));
      }),
    9,
  );

/**
 * Follows four tables on one channel and returns the function that closes it. Without a filter it
 * asks for every row; the promise settles only once the subscription is confirmed, so nobody sells
 * to listeners still on their way.
 */
async function escuchar({ persona }: PersonaDePrueba, filter?: string, alOir = () => {}) {
  const cliente = clienteComo(respaldo, persona);
  await cliente.realtime.setAuth();
  const canal = cliente.channel('todo');
  for (const table of ['dtes', 'payments', 'payment_intents', 'company_users'])
    canal.on('postgres_changes', { event: '*', schema: 'public', table, filter }, alOir);
  await new Promise<void>((listo) =>
    canal.subscribe((estado) => estado === 'SUBSCRIBED' && listo()),
  );
  return () => cliente.removeAllChannels();
}

async function con(sockets: Promise<() => Promise<unknown>>[]) {
  const cerrar = await Promise.all(sockets);
  const ms = await vender();
  await Promise.all(cerrar.map((uno) => uno()));
  return ms;
}

// This round's result is dropped: it only warms up what the next one measures.
await vender();
const sola = await vender();
const extranos = await con(
  Array.from({ length: CUANTOS }, async () => escuchar(await respaldo.persona())),
);

// The seller's own business is one of the ten.
const negocios = [negocio];
while (negocios.length < 10) negocios.push(await negocioQueEmite(respaldo));
/**
 * Fifty people over ten businesses make five in each, the seller's included. Each becomes a member
 * before subscribing to that business's rows.
 */
const miembros = await con(
  Array.from({ length: CUANTOS }, async (_, i) => {
    const { id: company_id } = negocios[i % 10]!.empresa;
    const persona = await respaldo.persona();
    const { id: user_id, email } = persona;
    await insertar(respaldo.base, 'company_users', {
      company_id,
      user_id,
      email,
      full_name: email,
    });
    return escuchar(persona, `company_id=eq.${company_id}`);
  }),
);

// The longest that a till waits for an answer until the last payment has been handed out.
const otro = negocios[9]!;
const dejarDeOir = await escuchar(otro.duena, `company_id=eq.${otro.empresa.id}`);
const pagos = Array.from({ length: 5000 }, () => ({
  company_id: otro.empresa.id,
  amount: 1,
  payment_method: '01',
}));
const esperas: number[] = [];
/**
 * The query is sent when then is called, not when it is built. It is not awaited here, so that the
 * reads below run while the payments are stored and handed out.
 */
const guardar = otro.duena.cliente.from('payments').insert(pagos).throwOnError().then();
// Meanwhile the till hears of a payment of its own.
const oida = guardar.then(async () => {
  const { id: company_id } = negocio.empresa;
  let alOir = () => {};
  // The arrow looks alOir up at each event, so the callback can be put in place after the
  // subscription exists.
  const callar = await escuchar(negocio.duena, `company_id=eq.${company_id}`, () => alOir());
  const pago = { company_id, amount: 1, payment_method: '01' };
  const ms = await cronometrar(async () => {
    // Ready before the insert, so that even an event that beats the insert's answer is heard.
    const oido = new Promise<void>((listo) => {
      alOir = listo;
    });
    await negocio.duena.cliente.from('payments').insert(pago).throwOnError();
    await oido;
  });
  await callar();
  return ms;
});
// Reads one after another for 20 seconds, whether or not the insert has ended; only the longest
// reaches the table.
for (const fin = performance.now() + 20_000; performance.now() < fin; )
  esperas.push(
    await cronometrar(() =>
      negocio.duena.cliente.from('companies').select('id').limit(1).throwOnError(),
    ),
  );
/**
 * The other business keeps listening until this payment is heard, so its 5,000 events are still
 * being handed out meanwhile.
 */
const oir = await oida;
await dejarDeOir();

console.table({
  'una venta sola': { ms: sola },
  [`con ${CUANTOS} extraños que siguen todo`]: { ms: extranos },
  [`con ${CUANTOS} miembros de diez negocios`]: { ms: miembros },
  'una lectura, la más lenta junto a 5,000 pagos': { ms: Math.max(...esperas) },
  'oír un pago propio tras 5,000 ajenos': { ms: oir },
  'otra vez sola': { ms: await vender() },
});
await recoger();
await respaldo.cerrar();
process.exit(0);

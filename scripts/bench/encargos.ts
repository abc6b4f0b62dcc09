/**
 * One request brings 15,000 orders: the longest that another business waits meanwhile, beside 5,000 payments. Then a
 * payment, and what every phone asks of orders, before and after.
 */
import { randomUUID } from 'node:crypto';
import { negocioQueEmite } from '@/backend/pruebas/negocioDePrueba';
import { respaldoDePrueba } from '@/backend/pruebas/respaldoDePrueba';
import { type ClaimsDeFicha, firmarFicha } from '@/backend/server/fichas';
import { cronometrar, mediana, recoger } from './banco';

const respaldo = await respaldoDePrueba();
const { duena, empresa } = await negocioQueEmite(respaldo);
const vecino = await respaldo.persona();
const company_id = empresa.id;

/** The client library takes longer over so many rows than the backend. */
async function guardar(tabla: string, filas: object[]) {
  const ficha = await firmarFicha(respaldo.ajustes, duena.persona.claims as ClaimsDeFicha);
  const respuesta = await fetch(`${respaldo.url}/rest/v1/${tabla}`, {
    method: 'POST',
    headers: { 'content-type': 'application/json', authorization: `Bearer ${ficha}` },
    body: JSON.stringify(filas),
  });
  // `fetch` doesn't reject on an error status; without this a refused insert would be timed as a
  // quick one.
  if (!respuesta.ok) throw new Error(await respuesta.text());
}
const leer = () =>
  cronometrar(() => vecino.cliente.from('companies').select('id').limit(1).throwOnError());

async function esperaDelVecino(hacer: () => Promise<void>) {
  // One reading is taken before the work starts, so there is always a figure to compare. The
  // others follow without pause while it lasts.
  const esperas = [await leer()];
  let sigue = true;
  // Lowered in `finally`, so the loop below also ends when the work fails.
  const hecho = hacer().finally(() => {
    sigue = false;
  });
  while (sigue) esperas.push(await leer());
  await hecho;
  return Math.max(...esperas);
}

/**
 * Without a sale the field is undefined, and turning the row into JSON leaves it out.
 */
const pago = (venta_id?: string) => ({ company_id, venta_id, amount: 1, payment_method: '01' });
/**
 * The payments are timed before the query, in the order written. With no order given, each payment
 * names a new random sale.
 */
const medir = async (venta?: string) => ({
  'un pago, ms': await mediana(
    () => cronometrar(() => guardar('payments', [pago(venta ?? randomUUID())])),
    9,
  ),
  'lo que falta de los pedidos, ms': await mediana(
    () =>
      cronometrar(() =>
        duena.cliente.rpc('encargos_a_medias', { p_company_id: company_id }).throwOnError(),
      ),
    9,
  ),
});

/**
 * Ids are made here rather than by the database, so that one of these orders can be paid at the
 * end.
 */
const pedidos = Array.from({ length: 15_000 }, () => ({
  ...{ id: randomUUID(), company_id, total: 60 },
  venta: { documento: '01', lineas: [{ name: 'Pastel', price: 60, qty: 1 }] },
}));
// A first round whose figures are dropped, so that the cost of first calls doesn't weigh on
// "before".
await medir();
const antes = await medir();
/**
 * Payments go in before the orders, so their figure is taken with no orders stored.
 */
const conPagos = await esperaDelVecino(() =>
  guardar(
    'payments',
    Array.from({ length: 5000 }, () => pago()),
  ),
);
const conPedidos = await esperaDelVecino(() => guardar('encargos', pedidos));
console.table({
  'un vecino, junto a 5,000 pagos': { ms: conPagos },
  'junto a 15,000 pedidos': { ms: conPedidos },
});
// The nine payments of 1 all go to the first order, which costs 60, so it is still unpaid when the
// query is timed.
console.table({ 'sin pedidos': antes, 'con 15,000': await medir(pedidos[0]!.id) });
await recoger();
// Opened here and not by the bench's helpers, so closing it falls to this file.
await respaldo.cerrar();
process.exit(0);

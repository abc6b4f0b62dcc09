/*
 * Tests the table's rows as phones and backend change them together: racing taps, moved or deleted
 * dishes, documents already begun, releases and lost answers. One connected business is set up for
 * the whole run, and each test opens its own table in it through `unaMesa`, so tests share no
 * accounts or dishes. Phones are separate `abrirComanda` instances over the same rows, while
 * direct calls to `servidor` or SQL stand for changes a phone has not seen yet. Only the alert is
 * mocked, so what a person would be told can be checked too.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { insertar } from '@/backend/seed/crear';
import { lineaQueSeCorta, negocioConectado } from '@/emission/pruebas/negocioConectado';
import { showAlert } from '@/lib/device/showAlert';
import { borradorDeCuenta } from '../reglas/borradorDeCuenta';
import { detalleDeLaMesa } from '../reglas/detalle';
import { cuentaDe } from '../reglas/filas';
import type { Plato } from '../reglas/orden';

vi.mock('@/lib/device/showAlert', () => ({ showAlert: vi.fn() }));

let mundo: Awaited<ReturnType<typeof negocioConectado>>;
let servidor: typeof import('../servidor');
const linea = lineaQueSeCorta();
beforeAll(async () => {
  mundo = await negocioConectado();
  servidor = await import('../servidor');
});
afterAll(() => mundo.respaldo.cerrar());
// `void` matters: `mockClear` returns the mock, which is a function, and vitest would take a
// function returned from `beforeEach` as a cleanup and call it.
beforeEach(() => void vi.mocked(showAlert).mockClear());

/**
 * Keeps the second argument, the message; the title is dropped.
 */
const alertas = () => vi.mocked(showAlert).mock.calls.map(([, mensaje]) => mensaje);
const de = (cuenta_id: string) => ({ cuenta_id, compartida_con: [] });
/**
 * A shared dish has no single owner: `cuenta_id` is null and the accounts that split it are
 * listed. `de` is the opposite case, with an owner and an empty list.
 */
const entre = (...compartida_con: string[]) => ({ cuenta_id: null, compartida_con });

/**
 * Keeps table numbers distinct, since all the tables belong to the same company.
 */
let mesas = 0;

/** A table with Ana and Beto at it. */
async function unaMesa() {
  const { abrirComanda } = await import('./comanda');
  const company_id = mundo.negocio.empresa.id;
  const en = <F = { id: string }>(tabla: string, fila: object) =>
    insertar<F>(mundo.respaldo.base, tabla, { company_id, ...fila });
  const table_id = (
    await en('restaurant_tables', { table_number: `${++mesas}`, status: 'cleaning' })
  ).id;
  // Two rows stored within one millisecond would tie, and accounts go by their age.
  let abierta = Date.now() - 60_000;
  const cuenta = async (nombre: string) =>
    (await en('mesa_cuentas', { table_id, nombre, created_at: new Date(abierta++) })).id;
  return {
    company_id,
    table_id,
    cuenta,
    ana: await cuenta('Ana'),
    beto: await cuenta('Beto'),
    // Costs 225 cents. With no tax type, `agregar` treats the product as 'GRAVADO', so its line
    // comes out with `gravada` true.
    producto: (tax_type: Plato['tax_type'] = null) =>
      en<Plato>('products', { name: 'Cerveza', price: 2.25, tax_type }),
    // Each call builds a new store with its own queue of turns, so two calls act as two phones,
    // each knowing only what it last read.
    async telefono() {
      const comanda = abrirComanda(company_id, table_id);
      await comanda.cargar();
      return comanda;
    },
    // The document takes the account's own id, which is how a begun document is found while the
    // account's `dte_id` is still null.
    empezar: (id: string, status: string, solicitud: object | null = null) =>
      en('dtes', { id, document_type: '01', status, solicitud }),
    // Inserts the document and links it with plain SQL, so phones that are already open do not
    // know of it.
    async cobrar(id: string) {
      await this.empezar(id, 'accepted');
      await mundo.sql('update mesa_cuentas set dte_id = id where id = $1', id);
    },
    abiertas: () => servidor.leerMesa(table_id),
  };
}

test('quick taps on two phones store every dish, and take away no more than were asked', async () => {
  const mesa = await unaMesa();
  const cerveza = await mesa.producto();
  const pagan = entre(mesa.ana, mesa.beto);
  const uno = await mesa.telefono();
  await uno.agregar(cerveza, pagan);
  const [otro, atrasado] = [await mesa.telefono(), await mesa.telefono()];
  // Each phone puts its own taps in turn, but the two phones race. A tap that starts from an old
  // quantity is refused, reads the table again and retries.
  await Promise.all([uno, otro, uno, otro, uno, otro].map((t) => t.agregar(cerveza, pagan)));
  // It still shows one beer, which taking one away would delete.
  await atrasado.quitar(cerveza.id, pagan);
  // One beer plus six taps makes 7. The late phone asks to go from 1 to 0, is refused, reads 7 and
  // stores 6, and 6 × 225 is 1350 cents.
  expect((await mesa.abiertas()).lineas).toMatchObject([
    { cantidad: 6, centavos: 1350, gravada: true },
  ]);
  expect(alertas()).toEqual([]);
});

test('a line that was moved elsewhere is not raised for its old owner; one that is gone is told', async () => {
  const mesa = await unaMesa();
  const exenta = await mesa.producto('NO_SUJETO');
  const uno = await mesa.telefono();
  await uno.agregar(exenta, de(mesa.ana));
  const { id } = uno.tienda.getState().lineas[0]!;
  // Moved behind the phone's back: its store still has the dish under Ana. The next `agregar`
  // tries to raise that line, is refused, finds no line of Ana's after reading again, and creates
  // one.
  await servidor.asignarLinea(id, de(mesa.beto));
  await uno.agregar(exenta, de(mesa.ana));
  expect((await mesa.abiertas()).lineas).toMatchObject([
    { cuenta_id: mesa.beto, cantidad: 1 },
    { cuenta_id: mesa.ana, cantidad: 1, gravada: false },
  ]);
  await servidor.borrarLinea(id);
  await uno.mover(id, de(mesa.ana));
  expect(alertas()).toEqual([expect.stringMatching(/^Ese plato ya no está/)]);
  expect(uno.tienda.getState().lineas).toHaveLength(1);
});

test.each([
  ['out', 'accepted', '«Ana» ya tiene su documento.'],
  ['begun', 'rejected', '«Ana» ya tiene su documento empezado. Termina de cobrarla.'],
])('with its document %s, nothing changes what an account owes', async (_, status, frase) => {
  const mesa = await unaMesa();
  const { company_id, table_id, ana, beto } = mesa;
  const plato = { company_id, table_id, descripcion: 'Pizza', precio_unitario_centavos: 500 };
  // The three lines cover the ways a dish can touch Ana: hers alone, shared with her, and not hers
  // until an attempt below tries to add her.
  const propia = await servidor.crearLinea({ ...plato, ...de(ana) });
  const compartida = await servidor.crearLinea({ ...plato, ...entre(beto, ana) });
  const ajena = await servidor.crearLinea({ ...plato, ...de(beto) });
  await (status === 'accepted' ? mesa.cobrar(ana) : mesa.empezar(ana, status));
  // These are functions, not promises, so each attempt starts only after the one before has been
  // refused.
  for (const intento of [
    () => servidor.cambiarCantidad(propia, 2),
    () => servidor.cambiarCantidad(compartida, 0),
    () => servidor.asignarLinea(propia.id, de(beto)),
    () => servidor.asignarLinea(ajena.id, entre(beto, ana)),
    () => servidor.crearLinea({ ...plato, ...de(ana) }),
    () => servidor.cambiarCuenta(ana, { propina_centavos: 50 }),
  ])
    await expect(intento()).rejects.toMatchObject({ message: frase });
  // 42501 is PostgreSQL's code for insufficient privilege: Beto's account cannot be linked to the
  // document that bears Ana's id.
  await expect(servidor.cambiarCuenta(beto, { dte_id: ana })).rejects.toMatchObject({
    code: '42501',
  });
  // An account of another table cannot pay for this one's dishes, alone or shared; 23503 is a
  // foreign key violation.
  const vecina = (await unaMesa()).ana;
  for (const pagan of [de(vecina), entre(beto, vecina)])
    await expect(servidor.asignarLinea(ajena.id, pagan)).rejects.toMatchObject({ code: '23503' });
});

test('before a charge, a document that is out marks its account and one that is not is handed back', async () => {
  const mesa = await unaMesa();
  const telefono = await mesa.telefono();
  // A 'transitorio' document counts as out, so Ana's account gets linked and nothing is handed
  // back. Beto's 'draft' is not out, so it comes back as `empezado` and his account stays
  // unlinked.
  await mesa.empezar(mesa.ana, 'transitorio');
  await mesa.empezar(mesa.beto, 'draft');
  expect((await telefono.antesDeCobrar(mesa.ana)).empezado).toBeNull();
  expect(await telefono.antesDeCobrar(mesa.beto)).toMatchObject({
    empezado: { id: mesa.beto },
    cuentas: [{ dte_id: mesa.ana }, { dte_id: null }],
  });
});

// The numbers are the cents owed by Ana, Beto and "Ana (resto)". Ana has two beers of her own and
// half of a shared one: 450 + 113 = 563, and Beto has the other 112. With one beer off the ticket,
// Ana's document covers 225 + 113 = 338 and the 225 left out goes to the rest. With one more
// shared beer, the shared 450 less the 113 already paid leaves 337, split into 224 and 113.
test.each<[string, { propias?: number; compartidas?: number; quitadas?: number }, number[]]>([
  ['nothing changes', {}, [563, 112]],
  ['another phone orders one more', { propias: 1 }, [563, 112, 225]],
  ['another phone orders one more to share', { compartidas: 1 }, [563, 224, 113]],
  ['the cashier takes one off the ticket', { quitadas: 1 }, [338, 112, 225]],
  ['the cashier takes both off', { quitadas: 2 }, [113, 112, 450]],
])('only what its document lists is paid when, after the hand-off, %s', async (_, que, debe) => {
  const mesa = await unaMesa();
  const { ana, beto } = mesa;
  const cerveza = await mesa.producto();
  const telefono = await mesa.telefono();
  for (const pagan of [entre(ana, beto), de(ana), de(ana)]) await telefono.agregar(cerveza, pagan);
  const detalle = () =>
    mesa.abiertas().then(({ cuentas, lineas }) => detalleDeLaMesa(cuentas, lineas));
  // Built before the changes below, as the ticket was at the hand-off. Index 1 is the line with
  // Ana's own two beers, the one the cashier takes from.
  const items = borradorDeCuenta(ana, await detalle()).items.map((item, i) => ({
    description: item.descripcion,
    quantity: item.cantidad - (i === 1 ? (que.quitadas ?? 0) : 0),
    unitPrice: item.precioUnitarioCentavos / 100,
  }));

  if (que.propias) await telefono.agregar(cerveza, de(ana));
  if (que.compartidas) await telefono.agregar(cerveza, entre(ana, beto));
  // The tip of 99 comes after the hand-off, so the 56 in the document must win.
  await telefono.ponerPropina(ana, 99);
  await mesa.empezar(ana, 'accepted', { items, propinaCentavos: 56 });
  // The phone and the backend both link it.
  await servidor.cambiarCuenta(ana, { dte_id: ana });
  // Linking again must not split off a second rest: the expected list also fixes how many accounts
  // there are.
  await servidor.cambiarCuenta(ana, { dte_id: ana });

  // A missing amount drops its row from the expected list, so when nothing changes there must be
  // no "Ana (resto)" at all.
  expect((await detalle()).cuentas).toMatchObject(
    [
      { nombre: 'Ana', cobrada: true, propinaCentavos: 56 },
      { nombre: 'Beto', cobrada: false },
      { nombre: 'Ana (resto)', cobrada: false },
    ].flatMap((cuenta, i) => (debe[i] ? { ...cuenta, consumoCentavos: debe[i] } : [])),
  );
});

test('an account closes alone only when paid and sharing nothing, and takes its dishes along', async () => {
  const mesa = await unaMesa();
  const cerveza = await mesa.producto();
  const caro = await mesa.cuenta('Caro');
  const telefono = await mesa.telefono();
  await telefono.agregar(cerveza, de(mesa.ana));
  await telefono.agregar(cerveza, entre(mesa.beto, caro));
  await telefono.cerrarCuenta(mesa.ana);
  // Beto is paid but shares a beer with Caro, so his account stays. Ana, refused above while
  // unpaid, now closes and her beer leaves with her.
  for (const id of [mesa.beto, mesa.ana]) {
    await mesa.cobrar(id);
    await telefono.cerrarCuenta(id);
  }
  expect(alertas()).toEqual([
    '«Ana» todavía no tiene su documento.',
    expect.stringMatching(/^«Beto» comparte «Cerveza» con otra cuenta abierta/),
  ]);
  expect(telefono.tienda.getState()).toMatchObject({
    cuentas: [{ nombre: 'Beto' }, { nombre: 'Caro' }],
    lineas: [{ cuenta_id: null }],
  });
});

test('a release writes everything with one instant, or nothing', async () => {
  const mesa = await unaMesa();
  const { table_id: tableId } = mesa;
  await (await mesa.telefono()).agregar(await mesa.producto(), de(mesa.beto));
  const vistas = async () => (await mesa.abiertas()).cuentas.map(cuentaDe);
  // This list is read before Caro's account is opened, so a release that uses it no longer matches
  // the table and is refused.
  const sinCaro = await vistas();
  await mesa.cuenta('Caro');
  const cuentas = await vistas();
  expect(await servidor.liberarMesa({ tableId, cuentas: sinCaro, motivo: 'cortesia' })).toEqual({
    ok: false,
    error: 'La mesa cambió en otro aparato. Revísala y vuelve a intentarlo.',
  });
  const pedido = { p_table_id: tableId, p_cuentas: cuentas.map(({ id }) => id) };
  const extrano = (await mundo.respaldo.persona()).cliente;
  expect((await extrano.rpc('liberar_mesa', { ...pedido, p_motivo: 'cortesia' })).data.ok).toBe(
    false,
  );
  // The owner may release, but without a reason three unpaid accounts hold the table.
  expect((await mundo.negocio.duena.cliente.rpc('liberar_mesa', pedido)).data.error).toMatch(
    /^3 cuentas se quedan/,
  );
  expect(await vistas()).toEqual(cuentas);

  await mesa.cobrar(mesa.ana);
  expect((await servidor.liberarMesa({ tableId, cuentas, motivo: 'cortesia' })).ok).toBe(true);
  // The join on `cerrada_en` gives rows only if accounts and dishes were closed at exactly the
  // same instant. There is one dish, so each account comes out once. Ana paid, and is recorded as
  // 'todas_pagaron' although the release said 'cortesia'.
  expect(
    await mundo.sql(
      `select motivo_cierre, cerrada_por, status from mesa_cuentas c
         join mesa_lineas l using (table_id, cerrada_en) join restaurant_tables t on t.id = table_id
        where table_id = $1 order by nombre`,
      tableId,
    ),
  ).toEqual(
    ['todas_pagaron', 'cortesia', 'cortesia'].map((motivo_cierre) => ({
      motivo_cierre,
      cerrada_por: mundo.negocio.duena.id,
      status: 'available',
    })),
  );
});

test('an account whose answer was lost is opened once, and is no twin of itself', async () => {
  const { company_id, table_id, abiertas } = await unaMesa();
  const caro = { id: crypto.randomUUID(), company_id, table_id, nombre: 'Caro' };
  // The row is stored and only the answer is lost. The second call sends the same id, so it must
  // find that row instead of refusing a repeated name.
  linea.cortar(/POST .*mesa_cuentas/, 'despues', 1);
  await expect(servidor.crearCuenta(caro)).rejects.toBeTruthy();
  await servidor.crearCuenta(caro);
  expect((await abiertas()).cuentas).toHaveLength(3);
});

test('a dish whose answer was lost is ordered once, also when the table could not be read again', async () => {
  const mesa = await unaMesa();
  const [cerveza, flan] = [await mesa.producto(), await mesa.producto()];
  const telefono = await mesa.telefono();
  const platos = async () => (await mesa.abiertas()).lineas.map(({ cantidad }) => cantidad);
  // The dish is stored but the phone sees a failure. Its read afterwards finds the new line, so it
  // neither alerts nor orders again.
  linea.cortar(/POST .*mesa_lineas/, 'despues', 1);
  await telefono.agregar(cerveza, de(mesa.ana));
  linea.cortar(/PATCH .*mesa_lineas/, 'despues', 1);
  await telefono.agregar(cerveza, de(mesa.ana));
  expect(alertas()).toEqual([]);
  expect(await platos()).toEqual([2]);

  // Now the read after the failure fails as well, so the phone cannot know and has to alert. Once
  // repaired, the same tap first reads the table, finds the flan and writes nothing; only the tap
  // after that raises it to 2.
  linea.caerTras(/POST .*mesa_lineas/);
  await telefono.agregar(flan, de(mesa.ana));
  expect(alertas()).toHaveLength(1);
  linea.reparar();
  await telefono.agregar(flan, de(mesa.ana));
  expect(await platos()).toEqual([2, 1]);
  await telefono.agregar(flan, de(mesa.ana));
  expect(await platos()).toEqual([2, 2]);

  const [cervezas, flanes] = (await mesa.abiertas()).lineas.map(({ id }) => id);
  vi.mocked(showAlert).mockClear();
  linea.cortar(/PATCH .*mesa_lineas/, 'despues', 1);
  await telefono.mover(cervezas!, de(mesa.beto));
  expect(alertas()).toEqual([]);
  telefono.borrar(flanes!);
  linea.cortar(/DELETE .*mesa_lineas/, 'despues', 1);
  // Presses "Quitar", the second button of the question. Its `onPress` returns the write's
  // promise, so the deletion has ended before the checks.
  await vi.mocked(showAlert).mock.lastCall![2]![1]!.onPress!();
  expect(alertas()).toEqual(['Se borra de la orden de esta mesa.']);
  expect((await mesa.abiertas()).lineas).toMatchObject([{ id: cervezas, cuenta_id: mesa.beto }]);
});

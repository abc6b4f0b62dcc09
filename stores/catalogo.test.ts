/*
 * Runs the client and category stores against a test backend filled with demo data, signed in as
 * one account, and checks their lists after reads, writes, refusals and a sign-out. Backend and
 * stores are set up once and shared, so the order of the tests matters: the second starts from the
 * client list that the first leaves, the third from the categories that the second has loaded.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { entrarComo } from '@/backend/pruebas/clienteDePrueba';
import { type Respaldo, respaldoDePrueba } from '@/backend/pruebas/respaldoDePrueba';
import { sembrarDemo } from '@/backend/seed/demo';
import { DEMO } from '@/backend/seed/ids';

let respaldo: Respaldo;
let tiendas: Awaited<ReturnType<typeof cargarTiendas>>;

/**
 * Imported here and not at the top: static imports would run these modules before beforeAll has
 * set the backend's address. It hands out getState itself, so each call reads the state of that
 * moment.
 */
async function cargarTiendas() {
  const { supabase } = await import('@/lib/api/supabase');
  const { useClientStore } = await import('./useClientStore');
  const { useProductStore } = await import('./useProductStore');
  const { useCategoryStore } = await import('./useCategoryStore');
  const { vaciarLaMemoria } = await import('./vaciarLaMemoria');
  return {
    supabase,
    clientes: useClientStore.getState,
    productos: useProductStore.getState,
    categorias: useCategoryStore.getState,
    vaciarLaMemoria,
  };
}

beforeAll(async () => {
  respaldo = await respaldoDePrueba();
  await sembrarDemo(respaldo);
  vi.stubEnv('EXPO_PUBLIC_BACKEND_URL', respaldo.url);
  tiendas = await cargarTiendas();
  const cliente = await entrarComo(respaldo, 'duena@ejemplo.test');
  const { data } = await cliente.auth.getSession();
  // The app's own client takes over the session that the test client opened.
  await tiendas.supabase.auth.setSession(data.session!);
});
afterAll(() => respaldo.cerrar());

const nombres = (filas: { name: string }[]) => filas.map(({ name }) => name);

test('what is written while the list is being read is in it, once', async () => {
  const { clientes } = tiendas;
  const crear = (name: string) => clientes().createClient(DEMO.panaderia, { name });
  const leer = () => clientes().fetchClients(DEMO.panaderia);
  // All four start before any is awaited, a read on either side of the two creations. A row taken
  // in twice, from its creation and from a read, would make eleven names.
  const [, uno, otro] = await Promise.all([leer(), crear('Zeta'), crear('Zoila'), leer()]);
  const todos = nombres(clientes().clients);
  expect(todos).toHaveLength(10);
  expect(new Set(todos).size).toBe(10);
  await clientes().deleteClient(uno!.id);
  await clientes().deleteClient(otro!.id);
  await leer();
  // Not by name alone, as Carmen comes fourth. The next test needs Doña Tita first, and a
  // favourite.
  expect(nombres(clientes().clients).slice(0, 4)).toEqual([
    'Doña Tita',
    'Restaurante La Ceiba, S.A. de C.V.',
    'Supermercados El Buen Precio, S.A. de C.V.',
    'Carmen Flores',
  ]);
  expect(clientes()).toMatchObject({ loading: false, error: null });
});

test('a refused change leaves the list as it was and says why', async () => {
  const { clientes, categorias, supabase } = tiendas;
  await categorias().fetchCategories(DEMO.panaderia);
  const antes = categorias().categories;
  expect(await categorias().createCategory(DEMO.panaderia, { name: 'PAN' })).toBeNull();
  expect(categorias().error).toBe('Ya tienes una categoría con ese nombre.');
  expect(await categorias().deleteCategory(DEMO.categoria(1))).toBe(false);
  expect(categorias().error).toBe('Esa categoría todavía tiene productos.');
  expect(categorias().categories).toEqual(antes);

  // Gone in the meantime: no row comes back, so nothing was saved.
  const [tita] = clientes().clients;
  // Goes past the store, which still lists the row.
  await supabase.from('clients').delete().eq('id', tita!.id);
  // Not awaited yet: the star goes off before the backend has answered, and comes back once the
  // change has failed.
  const favorito = clientes().toggleFavorite(tita!.id);
  expect(clientes().clients[0]).toMatchObject({ is_favorite: false });
  await favorito;
  expect(clientes().clients[0]).toMatchObject({ is_favorite: true });
  expect(clientes().error).toBe('Ya no existe: se eliminó desde otro aparato.');
  expect(await clientes().updateClient(tita!.id, { phone: '2' })).toBeNull();
});

test('a new category takes its place by name among equals', async () => {
  const { categorias } = tiendas;
  await categorias().createCategory(DEMO.panaderia, { name: 'Ñoquis' });
  await categorias().createCategory(DEMO.panaderia, { name: 'antojos' });
  // By character code 'antojos' would follow 'Repostería', and 'Ñoquis' would be last.
  expect(nombres(categorias().categories)).toEqual([
    'antojos',
    'Ñoquis',
    'Pan',
    'Repostería',
    'Bebidas',
    'Otros',
  ]);
});

test('the sign-out empties the clients, also those of a read that was on its way', async () => {
  // Its answer is awaited only after the emptying; storing it then would bring the clients back.
  const enCamino = tiendas.clientes().fetchClients(DEMO.panaderia);
  tiendas.vaciarLaMemoria();
  await enCamino;
  expect(tiendas.clientes().clients).toEqual([]);
});

import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { clienteDe, codigoPara, entrarComo } from '@/backend/pruebas/clienteDePrueba';
import { insertar } from '@/backend/seed/crear';
import { arrancarServidor, type Servidor } from '@/backend/server/servidor';

const alerta = vi.hoisted(() => vi.fn());
const reiniciar = vi.hoisted(() => vi.fn());
vi.mock('@/lib/device/showAlert', () => ({ showAlert: alerta }));
vi.mock('@/lib/navegacion', () => ({ navegacionRaiz: { isReady: () => true, reset: reiniciar } }));

let servidor: Servidor;
let tiendas: Awaited<ReturnType<typeof cargarTiendas>>;

async function cargarTiendas() {
  const [{ useAuthStore, initializeAuthListener }, { useProfileStore }, { useCashierStore }] =
    await Promise.all([
      import('./useAuthStore'),
      import('./useProfileStore'),
      import('./useCashierStore'),
    ]);
  const { vaciarLaMemoria } = await import('./vaciarLaMemoria');
  const { vigilarEstaSesion } = await import('@/lib/sesion/vigilante');
  const { useInvitacionesStore } = await import('./useInvitacionesStore');
  const { supabase } = await import('@/lib/api/supabase');
  initializeAuthListener();
  vigilarEstaSesion(vaciarLaMemoria, () => useProfileStore.getState().profile?.id);
  return {
    useAuthStore,
    useProfileStore,
    useInvitacionesStore,
    useCashierStore,
    vaciarLaMemoria,
    supabase,
  };
}

beforeAll(async () => {
  servidor = await arrancarServidor();
  vi.stubEnv('EXPO_PUBLIC_BACKEND_URL', servidor.url);
  tiendas = await cargarTiendas();
});
afterAll(() => servidor.cerrar());
beforeEach(() => {
  alerta.mockClear();
  reiniciar.mockClear();
});

const acceso = () => tiendas.useAuthStore.getState();
const perfil = () => tiendas.useProfileStore.getState();
const invitaciones = () => tiendas.useInvitacionesStore.getState().invitaciones;

async function entrar(correo: string) {
  await acceso().sendOTPCorreo(` ${correo.toUpperCase()} `);
  await acceso().verifyOTPCorreo(correo, await codigoPara(servidor, correo));
  return acceso().user!.id;
}

const NEGOCIO = {
  legal_name: 'Tienda de Ana',
  nit: '0614-010190-101-1',
  giro: 'Venta de pan',
  giro_code: '47211',
  address: 'Calle 1',
  phone: '22220000',
  department: 'San Salvador',
  municipality: 'San Salvador Centro',
  department_code: '06',
  municipality_code: '23',
};

test('a new owner signs in, gets a profile once, and registers the business', async () => {
  const id = await entrar('ana@ejemplo.test');
  await Promise.all([perfil().loadProfile(id), perfil().loadProfile(id)]);
  expect(perfil()).toMatchObject({
    profile: { id, phone: '', onboarding_step: 'company_info', onboarding_completed: false },
    company: null,
    companyUserRole: 'owner',
    error: null,
    loading: false,
  });
  const aviso = vi.spyOn(console, 'warn').mockImplementation(() => {});
  await perfil().createCompany(NEGOCIO, 'data:image/png;base64,AAAA');
  aviso.mockRestore();
  expect(perfil()).toMatchObject({
    profile: { onboarding_step: 'mh_credentials' },
    company: { owner_id: id, legal_name: 'Tienda de Ana', logo_url: null },
    error: null,
  });
  expect(await perfil().checkProfileCompletion()).toMatchObject({
    isComplete: false,
    missingSteps: ['Configurar contraseña API de Hacienda', 'Subir certificado digital (.crt)'],
    sinLeer: false,
  });
});

test('a logo is stored as what it is, whatever its address says', async () => {
  const { subirImagen } = await import('@/lib/api/subirImagen');
  const pixel =
    'data:image/jpeg;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';
  const direccion = await subirImagen('profile-images', `logos/${perfil().company!.id}`, pixel);
  expect(direccion).toMatch(/\.png$/);
  expect((await fetch(direccion)).headers.get('content-type')).toBe('image/png');
});

test('a read of the business that comes late undoes no change', async () => {
  const directo = fetch;
  let soltar = () => {};
  const retenida = new Promise<void>((listo) => {
    soltar = listo;
  });
  const leida = new Promise<void>((listo) => {
    vi.stubGlobal('fetch', async (...pedido: Parameters<typeof fetch>) => {
      const respuesta = await directo(...pedido);
      if (pedido[1]?.method !== 'GET') return respuesta;
      listo();
      await retenida;
      return respuesta;
    });
  });
  const lectura = perfil().loadCompany();
  await leida;
  await perfil().updateCompany({ phone: '22221111' });
  soltar();
  await lectura;
  vi.unstubAllGlobals();
  expect(perfil().company).toMatchObject({ phone: '22221111' });
});

test('whoever came in in another tab takes no business away', async () => {
  const { data } = await (await entrarComo(servidor, 'eva@ejemplo.test')).auth.getSession();
  const guardada = vi
    .spyOn(tiendas.supabase.auth, 'getSession')
    .mockResolvedValue({ data: { session: data.session! }, error: null });
  const sigue = await perfil().loadCompany();
  guardada.mockRestore();
  expect(sigue).toBe(true);
});

test('without a connection a person stays signed in, but whoever must leave does', async () => {
  const { salirDeEsteAparato } = await import('@/lib/api/supabase');
  const guardada = async () => (await tiendas.supabase.auth.getSession()).data.session;
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Network request failed')));
  const aviso = vi.spyOn(console, 'error').mockImplementation(() => {});
  await expect(acceso().signOut()).rejects.toThrow();
  expect(acceso().error).toMatch(/^No hay conexión/);
  expect([await guardada(), perfil().company]).not.toContain(null);
  await salirDeEsteAparato();
  expect(await guardada()).toBeNull();
  aviso.mockRestore();
  vi.unstubAllGlobals();
  await perfil().loadProfile(await entrar('ana@ejemplo.test'));
});

test('after an outage requests go out in the name of who is signed in', async () => {
  const { almacen } = await import('@/lib/device/almacen');
  const guardada = JSON.parse((await almacen.getItem('quintavela.sesion'))!);
  await almacen.setItem('quintavela.sesion', JSON.stringify({ ...guardada, expires_at: 1 }));
  const aviso = vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.useFakeTimers({ toFake: ['Date'] });
  vi.stubGlobal('fetch', () => {
    // The client gives up once its half minute is over.
    vi.setSystemTime(Date.now() + 30_000);
    return Promise.reject(new TypeError('Network request failed'));
  });
  await acceso().loadSession();
  expect(acceso()).toMatchObject({ sinConexion: true, user: { email: 'ana@ejemplo.test' } });
  vi.unstubAllGlobals();
  vi.useRealTimers();
  aviso.mockRestore();
  const { data } = await tiendas.supabase.from('companies').select('id');
  expect(data).toEqual([{ id: perfil().company!.id }]);
  expect(acceso().sinConexion).toBe(false);
});

test('an answer that was under way brings nothing back after the wipe', async () => {
  const { user } = acceso();
  const carga = perfil().loadProfile(user!.id);
  tiendas.vaciarLaMemoria();
  await carga;
  expect(perfil()).toMatchObject({ profile: null, company: null, loading: false });
  expect(acceso().user).toBeNull();
});

async function unirse(invitacion: string, usuario: string) {
  const { aceptarInvitacion } = await import('./servidorDePerfil');
  await aceptarInvitacion(invitacion, usuario);
  await perfil().loadProfile(usuario);
}

test('an invitation is taken up by its address and a yes, never by its phone number', async () => {
  const empresa = (await servidor.base.consulta<{ id: string }>('select id from companies'))[0]!.id;
  await servidor.base.consulta(
    `insert into company_users (company_id, full_name, email, phone, role) values
       ($1, 'Luis', 'luis@ejemplo.test', '+50370001111', 'supervisor'),
       ($1, 'Otra', 'otra@ejemplo.test', null, 'employee')`,
    [empresa],
  );
  await acceso().signOut();
  await perfil().loadProfile(await entrar('nadie@ejemplo.test'));
  expect(perfil()).toMatchObject({ company: null, companyUserRecord: null });
  await acceso().signOut();

  const luis = await entrar('luis@ejemplo.test');
  await perfil().loadProfile(luis);
  expect(perfil()).toMatchObject({ company: null });
  expect(invitaciones()).toMatchObject([{ rol: 'supervisor' }]);
  await unirse(invitaciones()[0]!.id, luis);
  expect(perfil()).toMatchObject({
    company: { id: empresa },
    companyUserRole: 'employee',
    companyUserRecord: { full_name: 'Luis', user_id: luis },
  });
  await acceso().signOut();
  expect(perfil()).toMatchObject({ profile: null, company: null, companyUserRecord: null });
});

test('whom two businesses invite joins the chosen one, and no second', async () => {
  const { base } = servidor;
  const [suya] = await base.consulta<{ id: string }>('select id from companies');
  const otra = await insertar(base, 'companies', {
    ...NEGOCIO,
    owner_id: await entrar('nadie@ejemplo.test'),
  });
  for (const company_id of [suya!.id, otra.id])
    await insertar(base, 'company_users', { company_id, full_name: 'Eva', email: 'eva@e.test' });
  const eva = await entrar('eva@e.test');
  await perfil().loadProfile(eva);
  expect(perfil()).toMatchObject({ company: null, companyUserRecord: null });
  const [ultima, primera] = invitaciones();
  expect(ultima).toMatchObject({ correo_del_dueno: 'nadie@ejemplo.test' });
  await unirse(primera!.id, eva);
  await unirse(ultima!.id, eva);
  expect(perfil()).toMatchObject({ company: suya, companyUserRecord: { user_id: eva } });
  expect(await base.consulta('select from company_users where user_id = $1', [eva])).toHaveLength(
    1,
  );
  // An open app hears of it when their place or their rights change.
  await base.consulta(`update company_users set role = 'supervisor' where user_id = $1`, [eva]);
  await perfil().loadCompany();
  expect(perfil().companyUserRecord).toMatchObject({ role: 'supervisor' });
  await base.consulta('delete from companies where id = $1', [otra.id]);
  await acceso().signOut();
});

test.each([
  ['a code of five digits', '12345', 'No pudimos verificar el código. Inténtalo de nuevo.'],
  ['a wrong code', '000000', 'Ese código no es válido o ya venció. Pide uno nuevo.'],
])('%s leaves nobody signed in', async (_, codigo, mensaje) => {
  await acceso().sendOTPCorreo('eva@ejemplo.test');
  await expect(acceso().verifyOTPCorreo('eva@ejemplo.test', codigo)).rejects.toThrow();
  expect(acceso()).toMatchObject({ user: null, session: null, loading: false, error: mensaje });
  expect((await tiendas.supabase.auth.getSession()).data.session).toBeNull();
});

test('a session closed elsewhere ends here once, whichever road brings the news', async () => {
  const id = await entrar('ana@ejemplo.test');
  await perfil().loadProfile(id);
  const otra = await entrarComo(servidor, 'ana@ejemplo.test');
  await vi.waitFor(() => expect(tiendas.supabase.getChannels()[0]?.state).toBe('joined'), 5_000);

  await otra.auth.signOut({ scope: 'others' });
  const lectura = tiendas.supabase.from('companies').select('id');
  await vi.waitFor(() => expect(alerta).toHaveBeenCalled(), 5_000);
  await lectura;
  await new Promise((listo) => setTimeout(listo, 300));

  expect(alerta.mock.calls.map(([titulo]) => titulo)).toEqual(['Se cerró tu sesión']);
  expect(reiniciar).toHaveBeenCalledWith({ index: 0, routes: [{ name: 'Welcome' }] });
  expect(acceso().user).toBeNull();
  expect(perfil().company).toBeNull();
  expect((await tiendas.supabase.auth.getSession()).data.session).toBeNull();
  expect((await clienteDe(servidor).from('companies').select('id')).error).not.toBeNull();
});

import { createClient, type SupabaseClient, type User } from '@supabase/supabase-js';
import { AppState } from 'react-native';
import { BACKEND_ANON_KEY, BACKEND_URL } from '../config';
import { almacen } from '../device/almacen';
import { arranqueCon, elServidorLaRechazo } from '../sesion/arranqueCon';
import { marcarSalidaPropia } from '../sesion/salidaPropia';
import { conPlazo } from '../utils/conPlazo';
import type { Database } from './Database';
import { agenteDeEsteAparato, fetchQueEscucha, renovarElAccesoCon } from './peticion';

const CLAVE_DE_LA_SESION = 'quintavela.sesion';
const LIMITE_AL_RENOVAR_MS = 5_000;
const agente = agenteDeEsteAparato();

/** The one client of the backend: auth, tables, procedures, functions, files and channels. */
export const supabase = createClient<Database>(BACKEND_URL, BACKEND_ANON_KEY, {
  auth: {
    storage: almacen,
    storageKey: CLAVE_DE_LA_SESION,
    persistSession: true,
    autoRefreshToken: true,
    detectSessionInUrl: false,
  },
  global: { fetch: fetchQueEscucha, headers: agente ? { 'User-Agent': agente } : {} },
});

/** The same client for code that serves any table, whose name is known only when it runs. */
export const sinTipos = supabase as unknown as SupabaseClient;

/**
 * Every request asks here for its token. A stored session that cannot be renewed for want of a
 * connection is told as such: the client itself would answer "nobody" after half a minute, go on
 * saying so for a minute after the connection is back, and send the requests as nobody's.
 */
const leerSesion = supabase.auth.getSession.bind(supabase.auth);
const sinConexion = ({ data, error }: Awaited<ReturnType<typeof leerSesion>>) =>
  arranqueCon({ haySesion: !!data.session, error }) === 'sin_conexion';

async function renovarSiHaceFalta() {
  const respuesta = await leerSesion();
  if (!sinConexion(respuesta)) return respuesta;
  // What it remembers of its last try is the only thing in the way of another.
  Object.assign(supabase.auth, { lastRefreshFailure: null });
  return leerSesion();
}

supabase.auth.getSession = async () => {
  const respuesta = await conPlazo(
    renovarSiHaceFalta(),
    LIMITE_AL_RENOVAR_MS,
    'Network request failed',
  );
  if (sinConexion(respuesta)) throw respuesta.error;
  return respuesta;
};

renovarElAccesoCon(async (vencida) => {
  const guardada = async () => (await leerSesion()).data.session?.access_token;
  let ficha = await guardada();
  if (ficha === vencida) {
    const { error } = await supabase.auth.refreshSession();
    if (elServidorLaRechazo(error)) return null;
    ficha = await guardada();
  }
  // Otherwise another request or another tab has renewed it meanwhile.
  if (!ficha || ficha === vencida) throw new TypeError('Network request failed');
  return ficha;
});

/** Whose session this device keeps, also while it can't be renewed; null when nobody is signed in. */
export async function quienSigueAdentro(): Promise<User | null> {
  const guardada = await almacen.getItem(CLAVE_DE_LA_SESION);
  try {
    return JSON.parse(guardada || 'null')?.user ?? null;
  } catch {
    return null;
  }
}

AppState.addEventListener('change', (estado) => {
  if (estado === 'active') supabase.auth.startAutoRefresh();
  else supabase.auth.stopAutoRefresh();
});

/** The app's own sign-out, marked for as long as the request takes. */
async function salir() {
  marcarSalidaPropia();
  const reloj = setInterval(marcarSalidaPropia, 4_000);
  try {
    return await supabase.auth.signOut({ scope: 'local' });
  } finally {
    clearInterval(reloj);
  }
}

/** Ends the session on this device; a refusal reaches the caller and the session stays. */
export async function signOut(): Promise<void> {
  // With an old token and no connection the client would take half a minute to say so.
  await supabase.auth.getSession();
  const { error } = await salir();
  if (!error) return;
  console.error('Error signing out:', error);
  throw error;
}

/**
 * Ends the session on this device whatever the network says: nobody stays signed in on a phone
 * because it was offline when the session had to end.
 */
export async function salirDeEsteAparato(): Promise<void> {
  try {
    const { error } = await salir();
    if (!error) return;
    await almacen.removeItem(CLAVE_DE_LA_SESION);
    // Without a stored session the client asks nobody and only spreads the news.
    await salir();
  } catch (error) {
    console.warn('La sesión no terminó de cerrarse:', error);
  }
}

export async function getCurrentUser(): Promise<User | null> {
  const { data, error } = await supabase.auth.getUser();
  if (error) console.error('Error getting current user:', error);
  return data.user ?? null;
}

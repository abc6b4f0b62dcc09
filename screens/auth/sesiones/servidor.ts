/** What the security screen asks of the backend. A close answers the complaint for the person, or null. */
import { supabase } from '@/lib/api/supabase';
import {
  type FilaDelEquipo,
  type FilaDeSesion,
  vistaDeLasSesiones,
  vistaDelEquipo,
} from './vistas';

export async function leerSesiones() {
  const [mias, equipo] = await Promise.all([
    supabase.rpc('mis_sesiones'),
    supabase.rpc('sesiones_de_mi_equipo'),
  ]);
  if (mias.error)
    throw new Error('No pudimos leer tus sesiones. Revisa tu conexión e inténtalo de nuevo.');
  const ahora = Date.now();
  return {
    sesiones: vistaDeLasSesiones((mias.data ?? []) as FilaDeSesion[], ahora),
    // Only an owner has a team here; without one the screen shows the own devices alone.
    equipo: vistaDelEquipo((equipo.error ? [] : (equipo.data ?? [])) as FilaDelEquipo[], ahora),
  };
}

type Queja = string | null;
const SIN_CONEXION = 'Revisa tu conexión e inténtalo de nuevo.';

async function cerrarSesion(
  procedimiento: 'cerrar_sesion' | 'cerrar_sesion_de_mi_equipo',
  p_sesion: string,
): Promise<Queja> {
  const { data, error } = await supabase.rpc(procedimiento, { p_sesion });
  if (!error && data === true) return null;
  return 'Puede que ya estuviera cerrada. Actualizamos la lista.';
}

export const cerrarUna = (sesion: string) => cerrarSesion('cerrar_sesion', sesion);
export const cerrarDelEquipo = (sesion: string) =>
  cerrarSesion('cerrar_sesion_de_mi_equipo', sesion);

export async function cerrarTodasDe(p_empleado: string): Promise<Queja> {
  const { error } = await supabase.rpc('cerrar_sesiones_de_mi_empleado', { p_empleado });
  return error ? SIN_CONEXION : null;
}

export async function cerrarLasDemas(): Promise<Queja> {
  const { error } = await supabase.auth.signOut({ scope: 'others' });
  return error ? SIN_CONEXION : null;
}

/** One after the other; the list that is read afterwards shows what is left. */
export async function cerrarVarias(sesiones: readonly string[]): Promise<Queja> {
  for (const sesion of sesiones) await cerrarUna(sesion);
  return null;
}

import { idDeInstalacion } from '@/lib/api/instalacion';
import { supabase } from '@/lib/api/supabase';

/** Closes the sessions that earlier sign-ins left open on this installation. Never fails. */
export async function cerrarSesionesAnterioresDeEsteAparato(): Promise<void> {
  try {
    const id = await idDeInstalacion();
    if (!id) return;
    await supabase.rpc('cerrar_sesiones_anteriores_de_esta_instalacion', { p_instalacion: id });
  } catch {
    // They stay in the person's list of sessions, where they can be closed by hand.
  }
}

import type { Nueva } from '@/lib/api/filas';
import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';

/** What an owner wants to hear of the team. */
export interface AvisosDelEquipo {
  acceso_equipo: boolean;
  entrada_equipo: boolean;
  salida_equipo: boolean;
}

/** What counts before anything was chosen; the table says the same. */
const DE_FABRICA: AvisosDelEquipo = {
  acceso_equipo: true,
  entrada_equipo: true,
  salida_equipo: false,
};

export async function leerAvisosDelEquipo(userId: string): Promise<AvisosDelEquipo> {
  const { data, error } = await supabase
    .from('preferencias_de_avisos')
    .select('acceso_equipo, entrada_equipo, salida_equipo')
    .eq('user_id', userId)
    .maybeSingle();
  if (error) throw error;
  return data ?? DE_FABRICA;
}

/** Writes the one choice: the others may stand differently than this screen knows. */
export async function elegirAviso(
  userId: string,
  cual: keyof AvisosDelEquipo,
  valor: boolean,
): Promise<void> {
  const fila: Nueva<'preferencias_de_avisos'> = {
    user_id: userId,
    [cual]: valor,
    actualizado: new Date().toISOString(),
  };
  datosDe(
    await supabase
      .from('preferencias_de_avisos')
      .upsert(fila, { onConflict: 'user_id' })
      .select('user_id')
      .single(),
  );
}

/** False: there were several recent ones already. */
export const pedirAvisoDePrueba = async (): Promise<boolean> =>
  datosDe(await supabase.rpc('mandarme_un_aviso_de_prueba'));

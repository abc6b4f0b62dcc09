import type { Cambios, Nueva } from '@/lib/api/filas';
import { datosDe, yaExiste } from '@/lib/api/respuestas';
import { subirImagen } from '@/lib/api/subirImagen';
import { supabase } from '@/lib/api/supabase';
import { todasLasFilas } from '@/lib/api/todasLasFilas';
import { prepararImagen } from '@/screens/comunes/prepararImagen';
import { COLUMNAS_PARA_EDITAR } from './reglas/miembroEditable';

const YA_NO_ESTA = 'Esa persona ya no está en tu equipo.';

export async function leerEquipo(company_id: string) {
  const [miembros, lugares] = await Promise.all([
    todasLasFilas((desde, hasta) =>
      supabase
        .from('company_users')
        .select(COLUMNAS_PARA_EDITAR)
        .match({ company_id })
        .order('created_at')
        .order('id')
        .range(desde, hasta),
    ),
    supabase
      .from('locations')
      .select('id, name')
      .match({ company_id, is_active: true })
      .order('is_main', { ascending: false })
      .order('created_at'),
  ]);
  // Without the places a member keeps the one they have.
  return { miembros, lugares: lugares.data ?? [] };
}

export type Lugares = Awaited<ReturnType<typeof leerEquipo>>['lugares'];

const actualizar = async (id: string, cambios: Cambios<'company_users'>) =>
  datosDe(await supabase.from('company_users').update(cambios).eq('id', id).select('id')).length >
  0;

export async function cambiarMiembro(id: string, cambios: Cambios<'company_users'>): Promise<void> {
  if (!(await actualizar(id, cambios))) throw new Error(YA_NO_ESTA);
}

export async function agregarMiembro({
  id,
  company_id,
  ...columnas
}: Nueva<'company_users'> & { id: string }): Promise<void> {
  const respuesta = await supabase
    .from('company_users')
    .insert({ id, company_id, ...columnas, is_active: true })
    .select('id')
    .single();
  if (yaExiste(respuesta.error) && (await actualizar(id, columnas))) return;
  datosDe(respuesta);
}

export async function eliminarMiembro(id: string): Promise<void> {
  const borradas = datosDe(
    await supabase.from('company_users').delete().match({ id, is_active: false }).select('id'),
  );
  if (borradas.length === 0)
    throw new Error('Esa persona ya se eliminó, o la activaron desde otro aparato.');
}

export const subirFoto = async (empresaId: string, direccion: string): Promise<string> =>
  subirImagen('avatars', empresaId, (await prepararImagen(direccion)).uri);

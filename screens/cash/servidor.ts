import type { Cambios, Empresa } from '@/lib/api/filas';
import { leerDiaDeCaja } from '@/lib/api/leerDiaDeCaja';
import { datosDe, filaDe, yaExiste } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { suyos } from '@/lib/api/suyos';
import { todasLasFilas } from '@/lib/api/todasLasFilas';
import { type Cierre, COLUMNAS_CIERRE } from '@/lib/caja/cierre';
import { COLUMNAS_DEL_RECIBO, resumirEOE } from '@/lib/caja/resumirEOE';
import type { CamposDelCierre } from './reglas/formularioDeCierre';

const CIERRES_EN_EL_HISTORIAL = 180;

export const SIN_PERMISO =
  'Tu usuario no puede cambiar este cierre. Pídeselo a quien administra el negocio.';

/** Of all places, with the voided ones: their numbers stay used. */
export async function leerRangoDelDia(empresaId: string, fecha: string) {
  const fsv = await todasLasFilas((desde, hasta) =>
    supabase
      .from('fsv_documentos')
      .select(COLUMNAS_DEL_RECIBO)
      .match({ company_id: empresaId, fecha_sv: fecha })
      .order('id')
      .range(desde, hasta),
  );
  const { rango, tramos } = resumirEOE({ fsv });
  return { ...rango, tramos };
}

/**
 * The rows of a day, and the closes that it has by now; `ceden` are those that a count replaces. An edit keeps the
 * drawer as it was counted.
 */
export async function leerDiaPorCerrar(empresa: Empresa, fecha: string, seEdita: boolean) {
  const [filas, cierres, ceden] = await Promise.all([
    leerDiaDeCaja(empresa.id, fecha, !seEdita),
    supabase
      .from('cierres_caja')
      .select(COLUMNAS_CIERRE)
      .match({ ...suyos(empresa), fecha })
      .then(datosDe),
    supabase.rpc('cierres_que_ceden', { p_company_id: empresa.id, p_fecha: fecha }).then(datosDe),
  ]);
  return { filas, cierres, ceden };
}

const unCierre = (id: string) => supabase.from('cierres_caja').select(COLUMNAS_CIERRE).eq('id', id);

export const leerCierre = async (id: string): Promise<Cierre> =>
  datosDe(await unCierre(id).single());

export async function cambiarCierre(id: string, cambios: Cambios<'cierres_caja'>): Promise<void> {
  const cambiados = datosDe(
    await supabase.from('cierres_caja').update(cambios).eq('id', id).select('id'),
  );
  if (cambiados.length === 0) throw new Error(SIN_PERMISO);
}

/** Under the same `id` it may be asked for again: the answer to the first time may have been lost. */
export async function crearCierre(
  id: string,
  empresaId: string,
  campos: CamposDelCierre,
): Promise<void> {
  const { error } = await supabase
    .from('cierres_caja')
    .insert({ id, company_id: empresaId, ...campos })
    .select('id')
    .single();
  if (!error) return;
  const propio = yaExiste(error) && (await filaDe(unCierre(id).maybeSingle()));
  if (!propio) throw error;
  const { hasta: _, ...comparables } = campos;
  const columnas = Object.keys(comparables) as (keyof typeof comparables)[];
  if (columnas.some((columna) => propio[columna] !== campos[columna]))
    await cambiarCierre(id, campos);
}

/** Only the closes must come: the history can do without the names and without the open day. */
export async function leerHistorial(empresa: Empresa, hoy: string) {
  const [cierres, equipo, enCurso] = await Promise.all([
    supabase
      .from('cierres_caja')
      .select(COLUMNAS_CIERRE)
      .match(suyos(empresa))
      .order('fecha', { ascending: false })
      .order('location_id')
      .limit(CIERRES_EN_EL_HISTORIAL),
    supabase.from('companeros').select('user_id, full_name').eq('company_id', empresa.id),
    supabase.rpc('cierre_del_dia', { p_company_id: empresa.id, p_fecha: hoy, p_por_local: false }),
  ]);
  const nombres: Record<string, string> = {};
  for (const { user_id, full_name } of equipo.data ?? [])
    if (user_id && full_name) nombres[user_id] = full_name;
  return { cierres: datosDe(cierres), nombres, hoy, enCurso: enCurso.data?.[0] ?? null };
}

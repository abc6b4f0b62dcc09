/** What the set-up screens ask of the backend. A failure throws, unless the caller reads the answer. */
import type { Leida, Nueva } from '@/lib/api/filas';
import { llamar } from '@/lib/api/invocar';
import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import type { Rango } from './modo/reglas/leerRango';
import type { Declarado, RespuestaDeNumeracion } from './numeracion/reglas/declarados';

export type ModoDeDeclarar = 'revisar' | 'aplicar' | 'desde_cero';

/** Of a file only its two numbers leave the phone. */
export const continuarNumeracion = (companyId: string, modo: ModoDeDeclarar, docs: Declarado[]) =>
  llamar<RespuestaDeNumeracion>('continuar-numeracion', {
    companyId,
    modo,
    documentos: docs.map(({ numeroControl, codigoGeneracion, origen }) => ({
      numeroControl,
      codigoGeneracion,
      origen,
    })),
  });

interface RangoAutorizado extends Rango {
  /** Chosen beforehand, so that a repeat after a lost answer is no second range. */
  id: string;
  tipo: '02' | '97';
  resolucion: string | null;
}

/** Stores the range and the business mode that goes with it: both or neither. */
export async function activarRango(companyId: string, rango: RangoAutorizado): Promise<void> {
  datosDe(
    await supabase.rpc('activar_rango', {
      p_id: rango.id,
      p_company_id: companyId,
      p_tipo_documento: rango.tipo,
      p_resolucion: rango.resolucion,
      p_desde: rango.desde,
      p_hasta: rango.hasta,
    }),
  );
}

/** Its numbers that no sale has taken yet are given to none. */
export async function quitarRango(p_rango: string): Promise<void> {
  const { error } = await supabase.rpc('quitar_rango', { p_rango });
  if (error) throw error;
}

const COLUMNAS_DEL_RANGO = 'id, resolucion, rango_desde, rango_hasta, siguiente';
export type RangoCargado = Leida<'correlative_authorizations', typeof COLUMNAS_DEL_RANGO>;

/** Those that still have numbers, newest first; without any, the newest. */
export async function leerRangosDe(
  company_id: string,
  tipo_documento: '02' | '97',
): Promise<RangoCargado[]> {
  const rangos = datosDe(
    await supabase
      .from('correlative_authorizations')
      .select(COLUMNAS_DEL_RANGO)
      .match({ company_id, tipo_documento, is_active: true })
      .order('created_at', { ascending: false }),
  );
  const conNumeros = rangos.filter(({ siguiente, rango_hasta }) => siguiente <= rango_hasta);
  return conNumeros.length > 0 ? conNumeros : rangos.slice(0, 1);
}

export type LugarEscrito = Omit<Nueva<'locations'>, 'id' | 'company_id'>;

export async function cambiarLugar(id: string, cambios: Partial<LugarEscrito>): Promise<void> {
  datosDe(await supabase.from('locations').update(cambios).eq('id', id).select('id').maybeSingle());
}

/** A place that is there already, from a save whose answer was lost, takes what is asked now. */
export async function crearLugar(id: string, company_id: string, lugar: LugarEscrito) {
  const respuesta = await supabase
    .from('locations')
    .insert({ ...lugar, id, company_id, is_active: true })
    .select('id')
    .maybeSingle();
  if (respuesta.error?.message.includes('locations_pkey')) return cambiarLugar(id, lugar);
  datosDe(respuesta);
}

/*
 * Reads and writes the cuts of one company in Supabase, and finds the day to which a tape belongs.
 * The readers of cuts start from cortesDe, which fixes the columns and the company, and pass their
 * rows through corteDelLibro. Saving leaves the overlap of ranges to the database and puts its
 * refusal into words for the person.
 */
import type { Fila, Nueva } from '@/lib/api/filas';
import { datosDe, yaExiste } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { todasLasFilas } from '@/lib/api/todasLasFilas';
import { desdeCuandoEsLaCinta, diaDeLaCinta } from '@/lib/caja/proyectarLibro';
import { TIPO_OE_CONTROL_INTERNO } from '@/lib/fiscal/catalogos/operacionesEspeciales';
import { limitesDelMes, type Mes } from '@/lib/utils/fechas/mes';
import { COLUMNAS_CORTE_Z, corteDelLibro } from './reglas/libroDelMes';

/**
 * The company filter is set here, so a query built on this one needs to add just its own
 * conditions.
 */
const cortesDe = (empresaId: string) =>
  supabase.from('cortes_z').select(COLUMNAS_CORTE_Z).eq('company_id', empresaId);

/** Of every place, by date. */
export async function leerCortes(
  empresaId: string,
  { desde, hasta }: Pick<ReturnType<typeof limitesDelMes>, 'desde' | 'hasta'>,
) {
  // Rows arrive in pages, so their order must be total: id settles ties of date and first ticket,
  // without which a row could repeat or be skipped between pages. hasta itself is excluded.
  const filas = await todasLasFilas((primera, ultima) =>
    cortesDe(empresaId)
      .gte('fecha', desde)
      .lt('fecha', hasta)
      .order('fecha')
      .order('doc_del')
      .order('id')
      .range(primera, ultima),
  );
  return filas.map(corteDelLibro);
}

export const leerCortesDelMes = (empresaId: string, mes: Mes) =>
  leerCortes(empresaId, limitesDelMes(mes));

/** The register's cut with the highest tickets, whatever its date. */
export async function leerUltimoCorte(
  empresaId: string,
  lugar: string | null,
  caja: string | null,
) {
  // A null place or register is a value to look for, not a filter to drop. SQL needs IS for it,
  // since a comparison with = NULL matches no row.
  const [fila] = await cortesDe(empresaId)
    .filter('location_id', lugar ? 'eq' : 'is', lugar)
    .filter('caja', caja ? 'eq' : 'is', caja)
    .order('doc_al', { ascending: false })
    .limit(1)
    .then(datosDe);
  return fila ? corteDelLibro(fila) : null;
}

type DeUnDia = Pick<
  Fila<'cierres_caja' | 'cortes_z'>,
  'fecha' | 'location_id' | 'doc_del' | 'doc_al'
>;
const comoFuente = ({ fecha, location_id, doc_del, doc_al }: DeUnDia) => ({
  fecha,
  locationId: location_id,
  docDel: doc_del,
  docAl: doc_al,
});

/** The day of the week before a tape's date whose close holds its tickets. */
export async function leerDiaDeLaCinta(empresaId: string, cinta: DeUnDia): Promise<string | null> {
  // Both ends of the date span are included, so a close of the tape's own date is also a
  // candidate.
  const cierres = await supabase
    .from('cierres_caja')
    .select('fecha, location_id, doc_del, doc_al')
    .match({ company_id: empresaId, tipo_documento: TIPO_OE_CONTROL_INTERNO })
    .gte('fecha', desdeCuandoEsLaCinta(cinta.fecha))
    .lte('fecha', cinta.fecha)
    .then(datosDe);
  return diaDeLaCinta(comoFuente(cinta), cierres.map(comoFuente));
}

/**
 * The caller must bring the id. An insert that yaExiste recognises as already there ends quietly,
 * so sending the same cut again after a lost answer does not show an error.
 */
export async function guardarCorteZ(corte: Nueva<'cortes_z'> & { id: string }): Promise<void> {
  const { error } = await supabase.from('cortes_z').insert(corte).select('id').single();
  if (!error || yaExiste(error)) return;
  // The overlap is recognised by the text of the error, including the constraint's name: renaming
  // that constraint can affect this test. Other errors go on unchanged.
  if (!/exclu|overlap|cortes_z_sin_solape/i.test(error.message)) throw error;
  throw new Error(
    'Ese rango se pisa con un corte que ya está en el libro. Un tiquete no puede estar en dos cortes.',
  );
}

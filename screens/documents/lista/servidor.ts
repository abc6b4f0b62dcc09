/*
 * Reads the list's documents from Supabase and voids simplified invoices. `leerDocumentos` fetches
 * both kinds at once, then counts the returns of those that are invoices, and merges all into rows
 * sorted by date. Only the first kind is indispensable: a failure in simplified invoices or
 * returns becomes a flag in `Lectura`, and the rest still shows.
 */
import type { Empresa } from '@/lib/api/filas';
import { CONTAR, cuantos, datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { AMBIENTES, ambienteDeLaEmpresa } from '@/lib/fiscal/ambientes';
import { estadoVisible } from '@/lib/fiscal/documentos/estadosDelDocumento';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import { COLUMNAS_DTE, COLUMNAS_FSV, type FilaDeLista, filaDeSimplificada, juntar } from './filas';

/**
 * Applies to each kind separately, so one reading holds up to 1000 rows.
 */
export const POR_LECTURA = 500;
/** More ids make an address that servers refuse. */
const POR_GRUPO = 200;

export interface Lectura {
  filas: FilaDeLista[];
  /** There are older ones than those read. */
  hayMas: boolean;
  /**
   * This flag and the next mean that the reading failed, so that a gap is not taken for "there are
   * none".
   */
  sinSimplificadas: boolean;
  sinRetornos: boolean;
}

async function leerDtes(empresa: Empresa, buscado = '') {
  const pedido = { p_company_id: empresa.id, p_texto: buscado, p_cuantos: POR_LECTURA };
  return datosDe(
    await supabase
      .rpc('buscar_documentos', pedido)
      .select(COLUMNAS_DTE)
      .order('created_at', { ascending: false }),
  );
}

/** Of either environment: their numbers are real in both. A search finds an older one by its whole number. */
async function leerSimplificadas(empresa: Empresa, buscado?: string) {
  // Takes the digits at the end, standing alone or after a hyphen: `12` and `A-12` give 12, `A12`
  // gives nothing. Fifteen digits at most keep `Number` exact. The series is not part of the
  // query.
  const numero = buscado && /(?:^|-)(\d{1,15})$/.exec(buscado)?.[1];
  // A text without such a number can match no correlative, so no request is made.
  if (buscado && !numero) return [];
  const todas = supabase.from('fsv_documentos').select(COLUMNAS_FSV).eq('company_id', empresa.id);
  const cuales = numero ? todas.eq('correlativo', Number(numero)) : todas;
  return datosDe(
    await cuales.order('created_at', { ascending: false }).limit(POR_LECTURA).retry(false),
  );
}

/**
 * 450 ids make three parallel requests of 200, 200 and 50; no ids make none and give an empty map.
 * One failed group fails the whole count, so a partial one is never shown.
 */
async function contarRetornos(ids: string[]): Promise<Map<string | null, number>> {
  const grupos = Array.from({ length: Math.ceil(ids.length / POR_GRUPO) }, async (_, i) =>
    datosDe(
      await supabase
        .from('dte_events')
        .select('dte_id')
        .in('dte_id', ids.slice(i * POR_GRUPO, (i + 1) * POR_GRUPO))
        .match({ event_type: '18', status: 'accepted' })
        .retry(false),
    ),
  );
  const cuenta = new Map<string | null, number>();
  for (const { dte_id } of (await Promise.all(grupos)).flat())
    cuenta.set(dte_id, (cuenta.get(dte_id) ?? 0) + 1);
  return cuenta;
}

/** The newest documents of both kinds, or the newest that hold a text. */
export async function leerDocumentos(empresa: Empresa, buscado?: string): Promise<Lectura> {
  // The `catch` covers the simplified invoices alone; if `leerDtes` fails, the whole reading
  // fails.
  const [dtes, simplificadas] = await Promise.all([
    leerDtes(empresa, buscado),
    leerSimplificadas(empresa, buscado).catch(() => null),
  ]);
  // A type without a record in `fichaDte` is left out of the count, but its row is still listed.
  const facturas = dtes.filter(({ document_type }) => fichaDte(document_type)?.esFactura);
  const retornos = await contarRetornos(facturas.map(({ id }) => id)).catch(() => null);
  // A full page counts as a sign of more: exactly 500 sets `hayMas` even if nothing older exists.
  return {
    filas: juntar(
      dtes.map((dte) => ({
        ...dte,
        status: estadoVisible(dte),
        retornoCount: retornos?.get(dte.id) ?? 0,
      })),
      simplificadas?.map(filaDeSimplificada) ?? [],
    ),
    hayMas: dtes.length === POR_LECTURA || simplificadas?.length === POR_LECTURA,
    sinSimplificadas: !simplificadas,
    sinRetornos: !retornos,
  };
}

export async function contarDelOtroAmbiente(empresa: Empresa): Promise<number> {
  const suyo = ambienteDeLaEmpresa(empresa);
  // Without a known environment there is no "other" one to count.
  if (!suyo) return 0;
  const environment = AMBIENTES.find((ambiente) => ambiente !== suyo);
  return cuantos(
    await supabase.from('dtes').select('id', CONTAR).match({ company_id: empresa.id, environment }),
  );
}

/** After a failure the row knows best: the answer may be all that was lost, or a colleague was faster. */
export async function anularFSV(id: string, motivo: string) {
  const respuesta = await supabase.rpc('anular_fsv', { p_fsv_id: id, p_motivo: motivo });
  if (!respuesta.error) return datosDe(respuesta);
  // Looks for the row only if it is voided by now; finding it means the voiding stands, and the
  // answer is rebuilt in the form the caller uses.
  const { data: anulada } = await supabase
    .from('fsv_documentos')
    .select('correlativo, dte_events(environment), companies(mh_environment)')
    .eq('id', id)
    .not('anulado_at', 'is', null)
    .retry(false)
    .maybeSingle();
  // Also reached when this second reading fails, so the caller gets the first error, the one about
  // the voiding.
  if (!anulada) throw respuesta.error;
  // A correction is due only if the invoice was declared in the environment the company uses now;
  // an undeclared one, or one declared in the other, gives false.
  const declarada = anulada.dte_events?.environment;
  return {
    correlativo: anulada.correlativo,
    requiere_correccion: !!declarada && declarada === anulada.companies?.mh_environment,
  };
}

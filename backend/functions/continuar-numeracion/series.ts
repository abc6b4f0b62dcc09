/*
 * Works out where the numbering of a series continues, and writes that to the counters. seriesDe
 * compares the highest confirmed number with the last one used; adelantar stores the result. Both
 * take the caller's transaction, and must share it when the numbers are applied, so that the lock
 * taken there covers the reading and the writing.
 */
import type { Consultable } from '@/backend/server/base';
import { ejercicioActual } from '@/lib/fiscal/numeracion/ejercicioActual';
import type { Negocio } from '../_comun/hacienda/negocioDe';
import type { Declarado } from './declarados';

/** How the numbers of one place and till go on. */
export interface Serie {
  serie: string;
  siguiente_hoy: number;
  siguiente_nuevo: number;
  declarado: number;
  /** Somebody sells from it today. */
  en_uso: boolean;
}

/** One series for each segment of a confirmed document, with the numbers as they stand now. */
export async function seriesDe(
  tx: Consultable,
  negocio: Negocio,
  documentos: Declarado[],
): Promise<Serie[]> {
  // Several documents can share a segment, and the highest wins: 95 and 120 leave 120, in either
  // order.
  const declarados = new Map<string, number>();
  for (const { estado, segmento, consecutivo } of documentos)
    if (estado === 'confirmado' && segmento && consecutivo)
      declarados.set(segmento, Math.max(consecutivo, declarados.get(segmento) ?? 0));
  // The last number comes from the business's own counter, else from the one remembered for its
  // NIT, else it is 0. The company's own codes count as in use only when it has no active
  // location. Without confirmed documents unnest gives no rows, and the result is empty.
  const contadores = await tx.consulta<{ serie: string; ultimo: number; en_uso: boolean }>(
    `select s.serie, coalesce(n.ultimo, r.ultimo, 0) as ultimo, s.serie in (
         select coalesce(cod_establecimiento_mh, cod_establecimiento) || coalesce(cod_punto_venta_mh, cod_punto_venta)
           from public.locations where company_id = $1 and is_active
         union all
         select coalesce(nullif(cod_establecimiento_mh, ''), 'M001') || coalesce(nullif(cod_punto_venta_mh, ''), 'P001')
           from public.companies where id = $1 and not exists (
             select from public.locations where company_id = $1 and is_active)) as en_uso
       from unnest($5::text[]) s (serie)
       left join privado.numeracion n on n.company_id = $1 and n.ambiente = $2
         and n.ejercicio = $3 and n.serie = s.serie
       left join privado.numeracion_recordada r on r.nit = $4 and r.ambiente = $2
         and r.ejercicio = $3 and r.serie = s.serie`,
    [negocio.id, negocio.ambiente, ejercicioActual(), negocio.nit, [...declarados.keys()]],
  );
  return contadores.map(({ serie, ultimo, en_uso }) => {
    const declarado = declarados.get(serie)!;
    // With 40 used and 120 declared, today's next is 41 and the new one 121. With 150 used, both
    // are 151.
    return {
      serie,
      siguiente_hoy: ultimo + 1,
      siguiente_nuevo: Math.max(ultimo, declarado) + 1,
      declarado,
      en_uso,
    };
  });
}

/** Moves the counters on, never back. */
export async function adelantar(tx: Consultable, negocio: Negocio, series: Serie[]) {
  // The counter holds the last number used, hence the minus one: a next number of 121 is stored as
  // 120. greatest keeps a counter that already stands higher.
  for (const { serie, siguiente_nuevo } of series)
    await tx.consulta(
      `insert into privado.numeracion as n (company_id, ambiente, ejercicio, serie, ultimo)
       values ($1, $2, $3, $4, $5)
       on conflict (company_id, ambiente, ejercicio, serie)
         do update set ultimo = greatest(n.ultimo, excluded.ultimo)`,
      [negocio.id, negocio.ambiente, ejercicioActual(), serie, siguiente_nuevo - 1],
    );
}

import { datosDe } from './respuestas';

/** No backend caps a read below this. */
const POR_PAGINA = 2_000;

/**
 * A read that must be whole, page by page: the backend cuts a long answer without saying so. The
 * order must leave no ties, or a row may come twice and another never.
 *
 *     todasLasFilas((desde, hasta) => supabase.from('payments').select('id').order('id').range(desde, hasta))
 */
export async function todasLasFilas<F>(
  pagina: (
    desde: number,
    hasta: number,
  ) => PromiseLike<{ data: F[] | null; error: { message: string } | null }>,
): Promise<F[]> {
  const filas: F[] = [];
  for (;;) {
    const leidas = datosDe(await pagina(filas.length, filas.length + POR_PAGINA - 1));
    filas.push(...leidas);
    if (leidas.length < POR_PAGINA) return filas;
  }
}

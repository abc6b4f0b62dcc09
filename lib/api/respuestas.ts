/** Reading what the backend client answers. */

interface Respuesta<T> {
  data: T | null;
  error: { message: string } | null;
}

/** The error of a read of exactly one row that found none. */
export const noHayFila = (error: unknown): boolean =>
  (error as { code?: unknown } | null)?.code === 'PGRST116';

/**
 * The error of an insert that met a row with the same unique value. A new row brings its id, so most
 * often an earlier try, whose answer was lost, has stored it.
 */
export const yaExiste = (error: unknown): boolean =>
  (error as { code?: unknown } | null)?.code === '23505';

/** The JSON of an edge function's reply, also of a refusal; null when there is none. */
export async function cuerpoDeFuncion<T extends object = Record<string, unknown>>(
  data: unknown,
  error?: unknown,
): Promise<T | null> {
  if (data && typeof data === 'object') return data as T;
  const respuesta = (error as { context?: Partial<Response> } | null)?.context;
  try {
    const legible = respuesta?.clone?.() ?? respuesta;
    return ((await legible?.json?.()) as T) ?? null;
  } catch {
    return null;
  }
}

/**
 * The data of an answer, or its error thrown. A write that must have happened asks its row back
 * (`.select().single()`) and passes through here: no row, no success.
 */
export function datosDe<T>({ data, error }: Respuesta<T>): NonNullable<T> {
  if (error) throw error;
  if (data === null || data === undefined) throw new Error('El servidor no confirmó el cambio.');
  return data;
}

/** Options of a `select` that only counts. */
export const CONTAR = { count: 'exact', head: true } as const;

/** The count of such a read; a failure throws. */
export function cuantos({ count, error }: { count: number | null; error: unknown }): number {
  if (error) throw error;
  return count ?? 0;
}

/** The row of a read that may find none; a failure throws. */
export async function filaDe<T>(lectura: PromiseLike<Respuesta<T>>): Promise<T | null> {
  const { data, error } = await lectura;
  if (error) throw error;
  return data;
}

export const SIN_CONEXION = 'No hay conexión. Revisa tu internet e inténtalo de nuevo.';

const FALLO_DE_RED =
  /network request failed|failed to fetch|fetch failed|networkerror|load failed/i;

const textoDe = (error: unknown): string | undefined =>
  typeof error === 'string' ? error : (error as Error | null)?.message;

/** The backend was never reached. */
export const esFaltaDeConexion = (error: unknown): boolean =>
  FALLO_DE_RED.test(textoDe(error) ?? '');

/** What a person reads about a failure: the backend's own sentence, or that there is no connection. */
export function mensajeDe(error: unknown, porDefecto: string): string {
  const texto = textoDe(error);
  if (!texto) return porDefecto;
  return FALLO_DE_RED.test(texto) ? SIN_CONEXION : texto;
}

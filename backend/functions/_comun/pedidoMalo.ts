import { HONDURA_DE_JSON, honduraDe } from './honduraDe';

export const NO_SE_ENTIENDE = 'No se entienden los datos que llegaron.';

/** What a request brought can't be used: the sender's fault, not ours. */
export class PedidoMalo extends Error {
  constructor() {
    super(NO_SE_ENTIENDE);
  }
}

/** Also when it was the database that found out: a NUL in a text, a number out of range. */
export const esPedidoMalo = (error: unknown): boolean =>
  error instanceof PedidoMalo ||
  /^(22...|54...)$/.test(String((error as { code?: unknown } | null)?.code));

/** No text can be stored with a NUL, and an object with one of these keys can't be made a text. */
const VENENO = /\\u0000|[{,]\s*"(toString|valueOf)"\s*:/;

/** The object that a JSON text holds, or null. Throws for one that no reader should get. */
export function objetoDe(texto: string): Record<string, unknown> | null {
  if (VENENO.test(texto) || honduraDe(texto) > HONDURA_DE_JSON) throw new PedidoMalo();
  try {
    const leido = JSON.parse(texto);
    return leido && typeof leido === 'object' && !Array.isArray(leido) ? leido : null;
  } catch {
    return null;
  }
}

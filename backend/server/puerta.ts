import type { MiddlewareHandler } from 'hono';
import type { Ajustes } from './ajustes';
import { quienPide } from './datos/repartirConexiones';
import { fichaDe, leerFicha } from './fichas';

/** Runs something in the name of whom a token speaks for: what it asks of the database counts as theirs. */
export async function enSuNombre<T>(
  ajustes: Ajustes,
  ficha: string,
  hacer: () => Promise<T>,
): Promise<T> {
  // A token that can't be checked is refused further on, by whoever needs one.
  const persona = await leerFicha(ajustes, ficha).catch(() => null);
  const { sub } = persona && 'claims' in persona ? persona.claims : {};
  return quienPide.run(sub === undefined ? sub : String(sub), hacer);
}

/** Every request for tables, functions and files comes in here. */
export const puerta =
  (ajustes: Ajustes): MiddlewareHandler =>
  (c, seguir) =>
    enSuNombre(ajustes, fichaDe(c.req.raw), seguir);

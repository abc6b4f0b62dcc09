import type { Consultable } from '@/backend/server/base';

/** So many times under one key within a time, a day at most: `['codigo:ana', 5, '15 minutes']`. */
export type Limite = [clave: string, maximo: number, tiempo: string];

/**
 * Counts one more time under each limit in turn, and stops at the first that is used up: whoever is
 * past a limit of their own spends nothing of the shared ones behind it.
 */
export async function cabe(en: Consultable, ...limites: Limite[]): Promise<boolean> {
  for (const limite of limites) {
    const [fila] = await en.consulta<{ cabe: boolean }>(
      'select privado.dentro_del_limite($1, $2, $3) as cabe',
      limite,
    );
    if (!fila?.cabe) return false;
  }
  return true;
}

/** Takes back the last count of each: a try that turned out right is no failure. */
export const descontar = (en: Consultable, ...limites: Limite[]) =>
  en.consulta(
    `delete from privado.intentos where ctid in (
       select distinct on (clave) ctid from privado.intentos where clave = any ($1)
        order by clave, hecho_en desc)`,
    [limites.map(([clave]) => clave)],
  );

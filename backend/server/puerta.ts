import { AsyncLocalStorage } from 'node:async_hooks';
import type { ServerResponse } from 'node:http';
import type { HttpBindings } from '@hono/node-server';
import type { MiddlewareHandler } from 'hono';
import type { Ajustes } from './ajustes';
import { quienPide } from './datos/repartirConexiones';
import { direccionDe, redDe } from './direccionDe';
import { fichaDe, leerFicha } from './fichas';

/**
 * Runs something in the name of whom a token speaks for: what it asks of the database counts as theirs. Whoever
 * has not signed in counts as `siNadie`, and the backend as nobody.
 */
export async function enSuNombre<T>(
  ajustes: Ajustes,
  ficha: string,
  hacer: () => Promise<T>,
  siNadie?: string,
): Promise<T> {
  // A token that can't be checked is refused further on, by whoever needs one.
  const persona = await leerFicha(ajustes, ficha).catch(() => null);
  const entro = persona && 'claims' in persona && persona.rol !== 'anon';
  return quienPide.run(entro ? (persona.claims.sub as string | undefined) : siNadie, hacer);
}

const MEGA = 1024 * 1024;
/** What the memory holds of the long answers that somebody has not read yet. */
const SIN_LEER = 64 * MEGA;
/** In the order in which they left. */
const enCamino = new Set<{ quien: string; largo: number; salida: ServerResponse }>();

/**
 * Whoever asks on without reading loses what has waited for longest. The longest one doesn't count: an archive of
 * all that a business issued has any length, and takes its time.
 */
function mandar(quien: string, largo: number, salida: ServerResponse) {
  const esta = { quien, largo, salida };
  enCamino.add(esta);
  salida.once('close', () => enCamino.delete(esta));
  const suyas = [...enCamino].filter((una) => una.quien === quien);
  const mayor = suyas.reduce((una, otra) => (otra.largo > una.largo ? otra : una));
  let sobra = suyas.reduce((suma, una) => suma + una.largo, -SIN_LEER - mayor.largo);
  for (const una of suyas) {
    if (sobra <= 0) return;
    if (una === mayor) continue;
    sobra -= una.largo;
    una.salida.destroy();
  }
}

/** Ends the request that the running code serves. */
const enCurso = new AsyncLocalStorage<(error: unknown) => void>();

/** For what was thrown where nobody catches it: its request ends with it, and the server goes on. */
export function sobrevivir(error: unknown): void {
  console.error(error);
  const terminar = enCurso.getStore();
  if (terminar) terminar(error);
  else process.exit(1);
}

/** Every request for sessions, tables, functions and files comes in here. */
export const puerta =
  (ajustes: Ajustes): MiddlewareHandler =>
  (c, seguir) => {
    // A hosted project's own edge bounds what comes to its functions, and takes what they answer.
    const { outgoing } = (c.env ?? {}) as Partial<HttpBindings>;
    const red = outgoing && redDe(direccionDe(c, ajustes));
    const atender = async () => {
      await new Promise<void>((listo, fallo) =>
        enCurso.run(fallo, () => seguir().then(listo, fallo)),
      );
      const largo = Number(c.res.headers.get('content-length'));
      if (largo > MEGA / 16 && outgoing) mandar(quienPide.getStore() ?? '', largo, outgoing);
    };
    return enSuNombre(ajustes, fichaDe(c.req.raw), atender, red);
  };

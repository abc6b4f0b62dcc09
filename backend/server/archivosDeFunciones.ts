import { existsSync, readdirSync } from 'node:fs';

const CARPETA = new URL('../functions/', import.meta.url);

/** Every folder of `backend/functions` with an `index.ts` is a function, here and in a hosted project. */
export const archivosDeFunciones = (): Map<string, URL> =>
  new Map(
    readdirSync(CARPETA)
      .map((nombre): [string, URL] => [nombre, new URL(`${nombre}/index.ts`, CARPETA)])
      .filter(([, archivo]) => existsSync(archivo)),
  );

import { builtinModules } from 'node:module';
import { fileURLToPath } from 'node:url';
import { build, type Plugin } from 'esbuild';
import { bytesDeCara, NOMBRES_DE_CARAS } from '@/backend/functions/_comun/pdf/caras';
import { archivosDeFunciones } from '@/backend/server/archivosDeFunciones';

/** Deno knows Node's own modules only with their prefix. */
const conPrefijo: Plugin = {
  name: 'node:',
  setup: (paquete) =>
    paquete.onResolve({ filter: /^[a-z_/]+$/ }, ({ path }) =>
      builtinModules.includes(path) ? { path: `node:${path}`, external: true } : null,
    ),
};

/** A function has no files to read: the fonts go into the bundle. */
const conLetras: Plugin = {
  name: 'fonts',
  setup(paquete) {
    const caras = NOMBRES_DE_CARAS.map((cara) => [
      cara,
      Buffer.from(bytesDeCara(cara)).toString('base64'),
    ]);
    paquete.onLoad({ filter: /pdf[\\/]caras\.ts$/ }, () => ({
      contents: `const CARAS = ${JSON.stringify(Object.fromEntries(caras))};
        export const NOMBRES_DE_CARAS = Object.keys(CARAS);
        export const bytesDeCara = (cara) => new Uint8Array(Buffer.from(CARAS[cara], 'base64'));`,
    }));
  },
};

/** What Node gives every module, for the packages that count on it. */
const COMO_EN_NODE = `import { Buffer } from 'node:buffer';
import process from 'node:process';
import { createRequire as __createRequire } from 'node:module';
import { setImmediate, clearImmediate } from 'node:timers';
const require = __createRequire('file:///');
const global = globalThis;`;

/** All functions as one file for Deno. Each is set up at its first call. */
export async function empaquetar(outfile: string): Promise<void> {
  const funciones = [...archivosDeFunciones()].map(
    ([nombre, archivo]) =>
      `[${JSON.stringify(nombre)}, () => import(${JSON.stringify(fileURLToPath(archivo))})]`,
  );
  await build({
    stdin: {
      contents: `import { servirEnDeno } from './servirEnDeno';
        servirEnDeno(new Map([${funciones.join(',')}]));`,
      resolveDir: fileURLToPath(new URL('.', import.meta.url)),
    },
    outfile,
    bundle: true,
    format: 'esm',
    platform: 'node',
    mainFields: ['module', 'main'],
    external: ['pg-native'],
    minifyWhitespace: true,
    banner: { js: COMO_EN_NODE },
    plugins: [conPrefijo, conLetras],
    logLevel: 'error',
  });
}

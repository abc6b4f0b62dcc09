/** The same SQLite that browsers run, in memory: tests try the real statements. */
import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { Base, Valor } from '@/lib/device/abrirBase';

/**
 * Resolving package.json finds the package's folder wherever it is installed, without running its
 * code.
 */
const carpeta = join(
  dirname(createRequire(import.meta.url).resolve('expo-sqlite/package.json')),
  'web/wa-sqlite',
);
/**
 * Import takes a URL here because a bare Windows path such as C:\x is not a valid specifier.
 */
const traer = (archivo: string) => import(pathToFileURL(join(carpeta, archivo)).href);

export async function sqliteDePrueba(): Promise<Base> {
  const [{ default: fabrica }, { Factory }] = await Promise.all([
    traer('wa-sqlite.js'),
    traer('sqlite-api.js'),
  ]);
  const sqlite = Factory(
    await fabrica({ wasmBinary: await readFile(join(carpeta, 'wa-sqlite.wasm')) }),
  );
  const base: number = await sqlite.open_v2(':memory:');
  const correr = async <T>(sql: string, valores: Valor[]) => {
    const filas: T[] = [];
    // The schema holds many statements, run here in turn. Text that comes with values should hold
    // just one, since each statement would be given the same values.
    for await (const sentencia of sqlite.statements(base, sql)) {
      if (valores.length) sqlite.bind_collection(sentencia, valores);
      const columnas: string[] = sqlite.column_names(sentencia);
      // `step` answers 100 while there is a row to read.
      while ((await sqlite.step(sentencia)) === 100) {
        const fila = sqlite.row(sentencia);
        filas.push(Object.fromEntries(columnas.map((c, i) => [c, fila[i]])) as T);
      }
    }
    return filas;
  };
  return {
    execAsync: async (sql) => void (await correr(sql, [])),
    getAllAsync: correr,
    runAsync: async (sql, valores) => {
      await correr(sql, valores);
      // SQLite counts the latest write on the connection, so this is read straight after it.
      return { changes: sqlite.changes(base) };
    },
  };
}

import { existsSync } from 'node:fs';
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { type Ajustes, ajustesLocales } from './ajustes';
import { BaseInservible } from './base';

type Llaves = Pick<Ajustes, 'claveDeServicio' | 'secretoDeFichas' | 'claveMaestra'>;

/** The secrets that belong to a data folder, made at its first start and readable by its owner alone. */
export async function llavesDe(carpeta: string): Promise<Llaves> {
  const archivo = join(carpeta, 'llaves.json');
  if (existsSync(archivo)) {
    try {
      return JSON.parse(await readFile(archivo, 'utf8'));
    } catch {
      throw new BaseInservible('llaves.json no se puede leer');
    }
  }
  if (existsSync(join(carpeta, 'base'))) throw new BaseInservible('falta llaves.json');
  const { claveDeServicio, secretoDeFichas, claveMaestra } = ajustesLocales('');
  const llaves = { claveDeServicio, secretoDeFichas, claveMaestra };
  await mkdir(carpeta, { recursive: true });
  await writeFile(`${archivo}.nuevo`, JSON.stringify(llaves, null, 2), { mode: 0o600 });
  await rename(`${archivo}.nuevo`, archivo);
  return llaves;
}

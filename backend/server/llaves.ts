import { existsSync } from 'node:fs';
import { chmod, mkdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { type Ajustes, ajustesLocales } from './ajustes';
import { escribirEnDisco, MODO_DE_CARPETA } from './datos/disco';
import { BaseInservible } from './datos/Motor';

type Llaves = Pick<Ajustes, 'claveDeServicio' | 'secretoDeFichas' | 'claveMaestra'>;

const REMEDIO = 'Trae ese archivo de tu última copia de respaldo.';

/** The secrets that belong to a data folder, made at its first start and readable by its owner alone. */
export async function llavesDe(carpeta: string): Promise<Llaves> {
  await mkdir(carpeta, { recursive: true });
  await chmod(carpeta, MODO_DE_CARPETA);
  const archivo = join(carpeta, 'llaves.json');
  if (existsSync(archivo)) {
    try {
      return JSON.parse(await readFile(archivo, 'utf8'));
    } catch {
      throw new BaseInservible('llaves.json no se puede leer', REMEDIO);
    }
  }
  if (existsSync(join(carpeta, 'base'))) throw new BaseInservible('falta llaves.json', REMEDIO);
  const { claveDeServicio, secretoDeFichas, claveMaestra } = ajustesLocales('');
  const llaves = { claveDeServicio, secretoDeFichas, claveMaestra };
  await escribirEnDisco(archivo, JSON.stringify(llaves, null, 2));
  return llaves;
}

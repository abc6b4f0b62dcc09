import { existsSync } from 'node:fs';
import { chmod, mkdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { descifrar } from '@/backend/functions/_comun/cifrar';
import { type Ajustes, ajustesLocales } from './ajustes';
import type { Consultable } from './base';
import { escribirEnDisco, MODO_DE_CARPETA } from './datos/disco';
import { BaseInservible, datosDanados } from './datos/Motor';

type Llaves = Pick<Ajustes, 'claveDeServicio' | 'secretoDeFichas' | 'claveMaestra'>;

const REMEDIO = 'Trae ese archivo de tu última copia de respaldo.';

function nuevas(): Llaves {
  const { claveDeServicio, secretoDeFichas, claveMaestra } = ajustesLocales('');
  return { claveDeServicio, secretoDeFichas, claveMaestra };
}

/** The three keys that we write, whatever else the file says; null when it holds no such thing. */
function leerLlaves(texto: string): Llaves | null {
  try {
    const leidas = JSON.parse(texto);
    const sanas = Object.entries(nuevas()).every(
      ([nombre, una]) =>
        leidas[nombre]?.length === una.length && /^[0-9a-f]+$/.test(leidas[nombre]),
    );
    return sanas ? leidas : null;
  } catch {
    return null;
  }
}

/**
 * The secrets that belong to a data folder, made at its first start and readable by its owner alone.
 * `conBase`: the database lies in the same folder, and neither is any use without the other.
 */
export async function llavesDe(carpeta: string, conBase: boolean): Promise<Llaves> {
  const archivo = join(carpeta, 'llaves.json');
  const base = join(carpeta, 'base');
  if (existsSync(archivo)) {
    // A first start that was cut short leaves the second of these, and no data.
    if (conBase && !existsSync(base) && !existsSync(`${base}.nueva`)) throw datosDanados();
    const llaves = leerLlaves(await readFile(archivo, 'utf8'));
    if (!llaves) throw new BaseInservible('llaves.json está dañado', REMEDIO);
    await chmod(carpeta, MODO_DE_CARPETA);
    return llaves;
  }
  if (existsSync(base)) throw new BaseInservible('falta llaves.json', REMEDIO);
  await mkdir(carpeta, { recursive: true });
  await chmod(carpeta, MODO_DE_CARPETA);
  if (conBase) await mkdir(`${base}.nueva`, { recursive: true, mode: MODO_DE_CARPETA });
  const llaves = nuevas();
  await escribirEnDisco(archivo, JSON.stringify(llaves, null, 2));
  return llaves;
}

/** Throws when nothing of what the database keeps encrypted opens with this key: it is another folder's. */
export async function exigirSuLlave(
  base: Consultable,
  ajustes: Pick<Ajustes, 'claveMaestra'>,
): Promise<void> {
  const secretos = await base.consulta<{ cifrado: string }>(
    `select llave_cifrada as cifrado from privado.llaves_de_firma
     union all select clave_cifrada from privado.credenciales_mh
     union all select llaves_cifradas from privado.llaves_wompi`,
  );
  const abre = ({ cifrado }: { cifrado: string }) => {
    try {
      return Boolean(descifrar(ajustes, cifrado));
    } catch {
      return false;
    }
  };
  if (secretos.length && !secretos.some(abre)) {
    throw new BaseInservible('llaves.json es de otros datos', REMEDIO);
  }
}

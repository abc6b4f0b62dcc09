import { mkdir, open, readdir, rename } from 'node:fs/promises';
import { dirname, join } from 'node:path';

/** Only its owner may enter: documents, pay and keys lie in it. */
export const MODO_DE_CARPETA = 0o700;

/** A folder is synced for the names in it. Windows can't open one, and keeps names by itself. */
async function asentar(ruta: string, esCarpeta: boolean): Promise<void> {
  if (esCarpeta && process.platform === 'win32') return;
  const archivo = await open(ruta, esCarpeta ? 'r' : 'r+');
  await archivo.sync().finally(() => archivo.close());
}

/** After a power cut the file is there whole, or not at all; once this returns, it is there. */
export async function escribirEnDisco(ruta: string, contenido: string | Uint8Array): Promise<void> {
  const carpeta = dirname(ruta);
  const creada = await mkdir(carpeta, { recursive: true, mode: MODO_DE_CARPETA });
  if (creada) await asentar(dirname(creada), true);
  const archivo = await open(`${ruta}.parte`, 'w', 0o600);
  try {
    await archivo.writeFile(contenido);
    await archivo.sync();
  } finally {
    await archivo.close();
  }
  await rename(`${ruta}.parte`, ruta);
  await asentar(carpeta, true);
}

/** The disk takes many at once for the price of one; the system allows only so many open files. */
const A_LA_VEZ = 64;

async function asentarCarpeta(carpeta: string): Promise<void> {
  const partes = await readdir(carpeta, { withFileTypes: true });
  const archivos = partes.filter((parte) => !parte.isDirectory());
  for (let i = 0; i < archivos.length; i += A_LA_VEZ) {
    const tanda = archivos.slice(i, i + A_LA_VEZ);
    await Promise.all(tanda.map(({ name }) => asentar(join(carpeta, name), false)));
  }
  for (const parte of partes)
    if (parte.isDirectory()) await asentarCarpeta(join(carpeta, parte.name));
  await asentar(carpeta, true);
}

/** Gives a folder that was filled aside its name, once all of it is on the disk. */
export async function estrenarCarpeta(aparte: string, carpeta: string): Promise<void> {
  await asentarCarpeta(aparte);
  await rename(aparte, carpeta);
  await asentar(dirname(carpeta), true);
}

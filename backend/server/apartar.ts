import { createHash } from 'node:crypto';
import { rm } from 'node:fs/promises';
import { connect, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';

const escuchar = (direccion: string) =>
  new Promise<boolean>((listo, fallo) => {
    const puerta = createServer((visita) => visita.destroy());
    puerta.once('error', (error: NodeJS.ErrnoException) =>
      error.code === 'EADDRINUSE' ? listo(false) : fallo(error),
    );
    puerta.listen(direccion, () => listo(true)).unref();
  });

const responde = (direccion: string) =>
  new Promise<boolean>((listo) => {
    const visita = connect(direccion, () => listo(true)).on('error', () => listo(false));
    visita.unref();
  });

/**
 * Keeps a data folder for this process alone; false when another one has it. What holds it is a
 * local socket: the system lets go of it however the process ends, which a lock file with a process
 * number would not survive.
 */
export async function apartar(carpeta: string): Promise<boolean> {
  const nombre = `quintavela-${createHash('sha256').update(resolve(carpeta)).digest('hex').slice(0, 24)}`;
  if (process.platform === 'linux') return escuchar(`\0${nombre}`);
  if (process.platform === 'win32') return escuchar(`\\\\.\\pipe\\${nombre}`);
  // Elsewhere the socket is a file that a killed process leaves behind.
  const archivo = join(tmpdir(), nombre);
  if (await escuchar(archivo)) return true;
  if (await responde(archivo)) return false;
  await rm(archivo, { force: true });
  return escuchar(archivo);
}

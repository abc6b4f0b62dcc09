import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { TestProject } from 'vitest/node';
import { escribirProyecto } from '@/backend/hosted/escribirProyecto';
import { abrirBase } from '@/backend/server/base';
import { conUnaConexion } from '@/backend/server/datos/postgres';
import { postgresDePrueba } from './postgresDePrueba';

declare module 'vitest' {
  interface ProvidedContext {
    /** A server's address without a database; its `plantilla` is migrated. */
    postgres: string;
    /** The folder that `npm run supabase` would have written. */
    proyecto: string;
  }
}

/** Once for the whole run: a PostgreSQL server, and the functions as a hosted project gets them. */
export default async function preparar({ provide }: TestProject) {
  const carpeta = await mkdtemp(join(tmpdir(), 'quintavela-hospedado-'));
  const postgres = await postgresDePrueba(carpeta);
  const terminar = () => postgres.parar().then(() => rm(carpeta, { recursive: true, force: true }));
  try {
    await escribirProyecto(join(carpeta, 'supabase'), 'https://proyecto.test');
    await conUnaConexion(`${postgres.url}/postgres`, (ejecutar) =>
      ejecutar('create database plantilla'),
    );
    await (await abrirBase({ url: `${postgres.url}/plantilla` })).cerrar();
  } catch (error) {
    await terminar();
    throw error;
  }
  provide('postgres', postgres.url);
  provide('proyecto', join(carpeta, 'supabase'));
  return terminar;
}

/*
 * Keeps each stored file in two halves: a row in storage.objects with its bucket, name, type and
 * version, and its bytes under that version as their name. The methods that take a person run
 * their SQL through base.como, and the bytes are reached through the rows it returns. The plain
 * methods call the same ones with EL_RESPALDO. Saving writes the bytes before the row, and
 * deleting removes the row before the bytes; bytes left without a row are what barrer collects.
 * Links work apart from all this: a signed token carries the bucket, path and expiry, and no table
 * records it.
 */
import { randomUUID } from 'node:crypto';
import { join } from 'node:path';
import { jwtVerify, SignJWT } from 'jose';
import type { Almacen } from '@/backend/functions/_comun/entorno';
import type { Ajustes } from '../ajustes';
import type { Base, Persona } from '../base';
import { bytesEnCarpeta, bytesEnMemoria } from './bytes';

export interface Objeto {
  id: string;
  bucket_id: string;
  name: string;
  /**
   * Names the bytes. Each save makes a fresh one, so replacing a file does not write over the
   * bytes that the present row still points to.
   */
  version: string;
  metadata: { mimetype: string; size: number };
  created_at: string;
  updated_at: string;
}

export interface Archivo {
  bytes: Uint8Array<ArrayBuffer>;
  tipo: string;
}

/** What the routes need beyond what functions may use: every act under a person's own rights. */
export interface AlmacenLocal extends Almacen {
  guardarComo(
    quien: Persona,
    archivo: { cubo: string; ruta: string; bytes: Uint8Array; tipo: string; reemplaza: boolean },
  ): Promise<Objeto>;
  leerComo(quien: Persona, cubo: string, ruta: string): Promise<Archivo | null>;
  borrarComo(quien: Persona, cubo: string, rutas: string[]): Promise<Objeto[]>;
  /** Path and token below `/storage/v1`. */
  enlace(cubo: string, ruta: string, segundos: number): Promise<string>;
  abreEnlace(cubo: string, ruta: string, ficha: string): Promise<boolean>;
}

/**
 * With no sub among the claims, a row first saved under this persona gets a null owner_id.
 */
export const EL_RESPALDO: Persona = { rol: 'service_role', claims: {} };

interface De {
  base: Base;
  ajustes: Ajustes;
  /** Without it the files live as long as the process. */
  carpeta?: string;
}

export function crearAlmacen({ base, ajustes, carpeta }: De): AlmacenLocal {
  const bytes = carpeta ? bytesEnCarpeta(join(carpeta, 'archivos')) : bytesEnMemoria();
  // The prefix makes this key differ from secretoDeFichas itself, so a token signed with the bare
  // secret does not open a link.
  const secreto = new TextEncoder().encode(`enlaces:${ajustes.secretoDeFichas}`);
  const almacen: AlmacenLocal = {
    // Passes a function, not a list: the folder is read first and the versions are asked for
    // afterwards, so a row added in between still protects its bytes.
    barrer: () =>
      bytes.barrer(async () =>
        (await base.consulta<Objeto>('select version from storage.objects')).map((o) => o.version),
      ),

    async guardarComo(quien, { cubo, ruta, bytes: contenido, tipo, reemplaza }) {
      const version = randomUUID();
      await bytes.escribir(version, contenido);
      try {
        const { objeto, antes } = await base.como(quien, async (tx) => {
          // The lock makes two replacements of an existing file take turns, so each learns the
          // version it really displaces. Without it both could read the same one and leave the
          // other's bytes behind.
          const [viejo] = reemplaza
            ? await tx.consulta<Objeto>(
                'select version from storage.objects where bucket_id = $1 and name = $2 for update',
                [cubo, ruta],
              )
            : [];
          // On a conflict the row keeps its id, owner_id and created_at; without reemplaza a taken
          // name makes the insert fail.
          const [nuevo] = await tx.consulta<Objeto>(
            `insert into storage.objects (bucket_id, name, owner_id, version, metadata)
             values ($1, $2, $3, $4, $5) ${
               reemplaza
                 ? `on conflict (bucket_id, name) do update set version = excluded.version,
                      metadata = excluded.metadata, updated_at = now()`
                 : ''
             } returning *`,
            [
              cubo,
              ruta,
              quien.claims.sub ?? null,
              version,
              JSON.stringify({ mimetype: tipo, size: contenido.length }),
            ],
          );
          return { objeto: nuevo!, antes: viejo?.version };
        });
        if (antes) await bytes.borrar(antes);
        return objeto;
      } catch (error) {
        await bytes.borrar(version);
        throw error;
      }
    },

    async leerComo(quien, cubo, ruta) {
      const [objeto] = await base.como(quien, (tx) =>
        tx.consulta<Objeto>('select * from storage.objects where bucket_id = $1 and name = $2', [
          cubo,
          ruta,
        ]),
      );
      const contenido = objeto && (await bytes.leer(objeto.version));
      // A row out of reach and bytes that are gone both give null. An empty file does not, since
      // an empty array is truthy.
      return contenido ? { bytes: contenido, tipo: objeto.metadata.mimetype } : null;
    },

    async borrarComo(quien, cubo, rutas) {
      // Paths that match no row the person may delete drop out silently; the returned rows tell
      // what really went.
      const borrados = await base.como(quien, (tx) =>
        tx.consulta<Objeto>(
          'delete from storage.objects where bucket_id = $1 and name = any ($2) returning *',
          [cubo, rutas],
        ),
      );
      for (const { version } of borrados) await bytes.borrar(version);
      return borrados;
    },

    async enlace(cubo, ruta, segundos) {
      // The token is bound to one bucket and path, which abreEnlace compares. Expiry is in whole
      // seconds: 60 seconds asked at 1000.9 gives 1060.
      const ficha = await new SignJWT({ url: `${cubo}/${ruta}` })
        .setProtectedHeader({ alg: 'HS256' })
        .setExpirationTime(Math.floor(Date.now() / 1000) + segundos)
        .sign(secreto);
      return `/object/sign/${cubo}/${ruta}?token=${ficha}`;
    },

    // A bad signature, a past expiry or a token without exp all end as false, not as an error.
    abreEnlace: (cubo, ruta, ficha) =>
      jwtVerify(ficha, secreto, { algorithms: ['HS256'], requiredClaims: ['exp'] }).then(
        ({ payload }) => payload.url === `${cubo}/${ruta}`,
        () => false,
      ),

    async guardar(cubo, ruta, contenido, tipo) {
      await almacen.guardarComo(EL_RESPALDO, {
        cubo,
        ruta,
        bytes: contenido,
        tipo,
        reemplaza: true,
      });
    },
    leer: (cubo, ruta) => almacen.leerComo(EL_RESPALDO, cubo, ruta),
    async borrar(cubo, rutas) {
      await almacen.borrarComo(EL_RESPALDO, cubo, rutas);
    },
    firmar: async (cubo, ruta, segundos) =>
      encodeURI(`${ajustes.webHost}/storage/v1${await almacen.enlace(cubo, ruta, segundos)}`),
  };
  return almacen;
}

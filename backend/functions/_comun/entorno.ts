import { AsyncLocalStorage } from 'node:async_hooks';
import type { Ajustes } from '@/backend/server/ajustes';
import type { Consultable } from '@/backend/server/base';

/** What a function may use. The server that runs the function supplies it. */
export interface Entorno extends Consultable {
  transaccion<T>(hacer: (tx: Consultable) => Promise<T>): Promise<T>;
  ajustes: Ajustes;
  /** Reaches the authority, the gateway and this backend's own functions. */
  pedir: typeof fetch;
  almacen: Almacen;
}

/** How long the links to stored documents open. */
export const SEMANA_S = 604_800;

export interface Almacen {
  guardar(cubo: string, ruta: string, bytes: Uint8Array, tipo: string): Promise<void>;
  leer(cubo: string, ruta: string): Promise<{ bytes: Uint8Array; tipo: string } | null>;
  borrar(cubo: string, rutas: string[]): Promise<void>;
  /** An address that opens without signing in until the seconds are over. */
  firmar(cubo: string, ruta: string, segundos: number): Promise<string>;
  /** Removes the bytes of files whose rows are gone. */
  barrer(): Promise<void>;
}

export const entornoActual = new AsyncLocalStorage<Entorno>();

export function entorno(): Entorno {
  const actual = entornoActual.getStore();
  if (!actual) throw new Error('This function runs outside a server.');
  return actual;
}

import { Hono } from 'hono';
import type { Contexto } from '../contexto';

/** Mounted at `/storage/v1`. */
export function rutasDeAlmacen(_contexto: Contexto): Hono {
  return new Hono();
}

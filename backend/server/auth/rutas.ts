import { Hono } from 'hono';
import type { Contexto } from '../contexto';

/** Mounted at `/auth/v1`. */
export function rutasDeAuth(_contexto: Contexto): Hono {
  return new Hono();
}

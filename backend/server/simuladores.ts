import { Hono } from 'hono';
import type { Contexto } from './contexto';

/** Mounted at `/simulador`: the authority at `/mh`, the gateway at `/pasarela`. */
export function rutasDeSimuladores(_contexto: Contexto): Hono {
  return new Hono();
}

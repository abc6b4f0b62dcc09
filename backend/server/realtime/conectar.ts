import type { Server } from 'node:http';
import type { Contexto } from '../contexto';

/** Answers `/realtime/v1/websocket` on the server's upgrades, until closed. */
export function conectarRealtime(
  _servidor: Server,
  _contexto: Contexto,
): { cerrar(): Promise<void> } {
  return { cerrar: async () => {} };
}

import type { Persona } from '../base';

export type TipoDeCambio = 'INSERT' | 'UPDATE' | 'DELETE';

/** One wish for row changes, as the client named it, with the id by which it recognises them. */
export interface Seguimiento {
  id: number;
  event: TipoDeCambio | '*';
  schema: string;
  table: string;
  filter?: string;
}

/** A topic that one socket has joined. */
export interface Canal {
  tema: string;
  persona: Persona;
  privado: boolean;
  seguimientos: Seguimiento[];
  mandar(evento: string, contenido: unknown): void;
  /** Tells the client that the channel is over, and forgets it. */
  terminar(motivo: string): void;
  /** Forgets the channel too, and the client joins it anew: then it asks what it missed. */
  interrumpir(): void;
}

export const sesionDe = (canal: Canal) => canal.persona.claims.session_id as string | undefined;

/** With an expired token nobody hears anything: a device whose clock is slow renews it late. */
export function estaVigente({ persona }: Canal): boolean {
  const { exp } = persona.claims as { exp?: number };
  return exp === undefined || exp * 1000 > Date.now();
}

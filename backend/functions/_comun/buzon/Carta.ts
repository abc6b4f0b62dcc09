import type { Adjunto } from '../correo';

/** A row of the outbox. */
export interface Carta {
  id: number;
  canal: 'correo' | 'sms' | 'aviso';
  para: string;
  asunto: string | null;
  texto: string;
  datos: Record<string, unknown>;
  adjuntos: Adjunto[];
  creado: string;
}

/** What became of one try. `fallo` holds no word of the service's answer, which may quote a key. */
export type Salida = { salio: true } | { salio: false; fallo: string; otraVez: boolean };

export const PLAZO_MS = 15_000;

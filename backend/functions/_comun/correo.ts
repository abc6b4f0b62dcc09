import type { Consultable } from '@/backend/server/base';
import { entorno } from './entorno';

export interface Adjunto {
  nombre: string;
  tipo: string;
  base64: string;
}

export const adjuntar = (nombre: string, tipo: string, bytes: Uint8Array): Adjunto => ({
  nombre,
  tipo,
  base64: Buffer.from(bytes).toString('base64'),
});

export interface Correo {
  para: string;
  asunto: string;
  texto: string;
  responderA?: string;
  /** Kept with the mail, for whoever looks it up later. */
  datos?: Record<string, unknown>;
  adjuntos?: Adjunto[];
}

/** Puts a mail into the outbox and answers its number; within a transaction it leaves with it. */
export async function mandarCorreo(correo: Correo, en: Consultable = entorno()): Promise<number> {
  const { para, asunto, texto, responderA, datos, adjuntos = [] } = correo;
  const [fila] = await en.consulta<{ id: number }>(
    `insert into privado.buzon (canal, para, asunto, texto, datos, adjuntos)
     values ('correo', $1, $2, $3, $4, $5) returning id`,
    [para, asunto, texto, JSON.stringify({ ...datos, responderA }), JSON.stringify(adjuntos)],
  );
  return fila!.id;
}

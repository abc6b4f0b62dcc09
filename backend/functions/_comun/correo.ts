import type { Consultable } from '@/backend/server/base';
import { correoDe } from './destinos';
import { entorno } from './entorno';
import { cabe } from './limites';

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

const ASUNTO_MAXIMO = 200;

/** Anybody can register a business; only a real one gets the authority's seal in production. */
const AL_DIA = { enPruebas: 50, real: 3000 };
const AL_DIA_POR_DIRECCION = 30;

/** Counts a mail that a business sends to an address of its choice; answers why it may not, or null. */
export async function sinCupoDeCorreo(companyId: string, para: string): Promise<string | null> {
  const [real] = await entorno().consulta(
    `select from public.dtes where company_id = $1 and environment = '01' and status = 'accepted' limit 1`,
    [companyId],
  );
  const hayCupo = await cabe(
    entorno(),
    [`correos:${companyId}:${para}`, AL_DIA_POR_DIRECCION, '1 day'],
    [`correos:${companyId}`, real ? AL_DIA.real : AL_DIA.enPruebas, '1 day'],
  );
  return hayCupo
    ? null
    : 'Ya mandaste muchos correos hoy. Compártelo por WhatsApp o inténtalo mañana.';
}

/** Puts a mail into the outbox and answers its number; within a transaction it leaves with it. */
export async function mandarCorreo(correo: Correo, en: Consultable = entorno()): Promise<number> {
  const { para, texto, datos, adjuntos = [] } = correo;
  // Both become headers, and hold what a business wrote about itself.
  const asunto = correo.asunto.replace(/[\s\p{Cc}]+/gu, ' ').slice(0, ASUNTO_MAXIMO);
  const responderA = correoDe(correo.responderA) ?? undefined;
  const [fila] = await en.consulta<{ id: number }>(
    `insert into privado.buzon (canal, para, asunto, texto, datos, adjuntos)
     values ('correo', $1, $2, $3, $4, $5) returning id`,
    [para, asunto, texto, JSON.stringify({ ...datos, responderA }), JSON.stringify(adjuntos)],
  );
  return fila!.id;
}

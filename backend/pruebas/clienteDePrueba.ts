import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import { WebSocket } from 'ws';
import type { Persona } from '../server/base';
import { type ClaimsDeFicha, firmarFicha } from '../server/fichas';
import type { Servidor } from '../server/servidor';

/** The client library as the app uses it, without a stored session. */
export const clienteDe = ({ url, ajustes }: Servidor): SupabaseClient =>
  createClient(url, ajustes.claveAnonima, {
    auth: { persistSession: false, autoRefreshToken: false },
    realtime: { transport: WebSocket as never },
  });

/** The same, speaking for somebody whose session was opened in the database. */
export const clienteComo = ({ url, ajustes }: Servidor, persona: Persona): SupabaseClient =>
  createClient(url, ajustes.claveAnonima, {
    accessToken: () => firmarFicha(ajustes, persona.claims as ClaimsDeFicha),
    realtime: { transport: WebSocket as never },
  });

/** The code in the newest mail to an address. */
export async function codigoPara({ base }: Servidor, correo: string): Promise<string> {
  const [carta] = await base.consulta<{ texto: string }>(
    'select texto from privado.buzon where para = $1 order by id desc limit 1',
    [correo],
  );
  return /\b\d{6}\b/.exec(carta?.texto ?? '')?.[0] ?? '';
}

/** Signs in through the same road as a person: asks for a code, reads it in the outbox, types it. */
export async function entrarComo(servidor: Servidor, correo: string): Promise<SupabaseClient> {
  const cliente = clienteDe(servidor);
  await cliente.auth.signInWithOtp({ email: correo });
  const { error } = await cliente.auth.verifyOtp({
    email: correo,
    type: 'email',
    token: await codigoPara(servidor, correo),
  });
  if (error) throw error;
  return cliente;
}

import { createHash, randomBytes } from 'node:crypto';
import type { Consultable } from '../base';
import type { Contexto } from '../contexto';
import { firmarFicha, SEGUNDOS_DE_FICHA } from '../fichas';
import { Negado } from './negado';

export interface Usuario {
  id: string;
  aud: string;
  role: string;
  email: string | null;
  phone: string | null;
  email_confirmed_at: string | null;
  phone_confirmed_at: string | null;
  last_sign_in_at: string | null;
  raw_app_meta_data: object;
  raw_user_meta_data: object;
  created_at: string;
  updated_at: string;
}

/** Where a request comes from; kept with the session, so that its owner recognises the device. */
export interface Origen {
  agente: string | null;
  ip: string;
}

const huellaDeFicha = (ficha: string) => createHash('sha256').update(ficha).digest('hex');

/** The account as the client library expects it. */
export function cuenta(usuario: Usuario) {
  const { raw_app_meta_data, raw_user_meta_data, ...propio } = usuario;
  return {
    ...propio,
    email: propio.email ?? '',
    phone: propio.phone ?? '',
    app_metadata: raw_app_meta_data,
    user_metadata: raw_user_meta_data,
    identities: [],
    is_anonymous: false,
  };
}

async function nuevaFichaDeRefresco(tx: Consultable, sesion: string, madre: number | null) {
  const ficha = randomBytes(24).toString('base64url');
  await tx.consulta(
    'insert into auth.refresh_tokens (session_id, token, parent) values ($1, $2, $3)',
    [sesion, huellaDeFicha(ficha), madre],
  );
  return ficha;
}

/** A fresh pair of tokens for an open session. */
export async function entregarFichas(
  { ajustes }: Contexto,
  tx: Consultable,
  usuario: Usuario,
  sesion: string,
  madre: number | null = null,
) {
  const refresh_token = await nuevaFichaDeRefresco(tx, sesion, madre);
  const access_token = await firmarFicha(ajustes, {
    sub: usuario.id,
    session_id: sesion,
    email: usuario.email ?? '',
    phone: usuario.phone ?? '',
  });
  return {
    access_token,
    token_type: 'bearer',
    expires_in: SEGUNDOS_DE_FICHA,
    expires_at: Math.floor(Date.now() / 1000) + SEGUNDOS_DE_FICHA,
    refresh_token,
    user: cuenta(usuario),
  };
}

export async function abrirSesion(
  contexto: Contexto,
  tx: Consultable,
  usuario: Usuario,
  { agente, ip }: Origen,
) {
  const [sesion] = await tx.consulta<{ id: string }>(
    'insert into auth.sessions (user_id, user_agent, ip) values ($1, $2, $3) returning id',
    [usuario.id, agente, ip],
  );
  return entregarFichas(contexto, tx, usuario, sesion!.id);
}

const fichaVieja = () =>
  new Negado(400, 'refresh_token_already_used', 'Invalid Refresh Token: Already Used');

/**
 * A refresh token is good once. It stays good for ten seconds, for a second tab that asked at the
 * same time, and as long as nobody has used what was handed out for it: that answer got lost on the
 * way, and the phone must not be signed out for it. Used later than that, it was copied, and the
 * session ends.
 */
export async function refrescarSesion(contexto: Contexto, ficha: string, { agente, ip }: Origen) {
  const respuesta = await contexto.base.transaccion(async (tx) => {
    const [encontrada] = await tx.consulta<{ id: number; sesion: string; sirve: boolean }>(
      `select f.id, f.session_id as sesion,
              f.revoked_at is null or f.revoked_at > now() - interval '10 seconds' or not exists (
                select from auth.refresh_tokens hija
                 where hija.parent = f.id and hija.revoked_at is not null) as sirve
         from auth.refresh_tokens f where f.token = $1 for update`,
      [huellaDeFicha(ficha)],
    );
    if (!encontrada) {
      throw new Negado(400, 'refresh_token_not_found', 'Invalid Refresh Token: Not Found');
    }
    const { id, sesion, sirve } = encontrada;
    if (!sirve) {
      await tx.consulta('delete from auth.sessions where id = $1', [sesion]);
      return null;
    }
    await tx.consulta(
      'update auth.refresh_tokens set revoked_at = coalesce(revoked_at, now()) where id = $1',
      [id],
    );
    await tx.consulta(
      `delete from auth.refresh_tokens
        where session_id = $1 and id <> $2 and revoked_at < now() - interval '7 days'`,
      [sesion, id],
    );
    await tx.consulta(
      `update auth.sessions set refreshed_at = now(), updated_at = now(), ip = coalesce($2, ip),
              user_agent = coalesce($3, user_agent) where id = $1`,
      [sesion, ip, agente],
    );
    const [fila] = await tx.consulta<{ usuario: Usuario }>(
      `select to_jsonb(u) as usuario from auth.users u join auth.sessions s on s.user_id = u.id
        where s.id = $1`,
      [sesion],
    );
    return entregarFichas(contexto, tx, fila!.usuario, sesion, id);
  });
  if (!respuesta) throw fichaVieja();
  return respuesta;
}

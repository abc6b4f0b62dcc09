import { type Context, Hono } from 'hono';
import { DISCO_LLENO, esDiscoLleno } from '@/backend/functions/_comun/discoLleno';
import { esPedidoMalo, objetoDe, PedidoMalo } from '@/backend/functions/_comun/pedidoMalo';
import type { Contexto } from '../contexto';
import { direccionDe } from '../direccionDe';
import { fichaDe, leerFicha, parDeLlaves, RUTA_DE_LLAVES } from '../fichas';
import { confirmarCorreo, pedirCambioDeCorreo } from './cambiarCorreo';
import { entrarConCodigo, pedirCodigo } from './entrar';
import { cuentaPerdida, Negado, sesionPerdida } from './negado';
import { cuenta, type Origen, refrescarSesion, type Usuario } from './sesiones';

/** What the human check of a build without a vendor hands out. */
export const FICHA_HUMANA_DE_PRUEBA = 'ficha-de-prueba-000000';

async function cuerpoDe(c: Context): Promise<Record<string, unknown>> {
  const cuerpo = objetoDe(await c.req.text());
  if (cuerpo) return cuerpo;
  throw new PedidoMalo();
}

/** Mounted at `/auth/v1`. */
export function rutasDeAuth(contexto: Contexto): Hono {
  const { base, ajustes } = contexto;
  const rutas = new Hono();
  const origenDe = (c: Context): Origen => ({
    agente: c.req.header('user-agent') ?? null,
    ip: direccionDe(c, ajustes),
  });

  rutas.onError((fallo, c) => {
    const error = esPedidoMalo(fallo)
      ? new Negado(400, 'bad_json', 'Could not parse request body as JSON')
      : esDiscoLleno(fallo)
        ? new Negado(507, 'unexpected_failure', DISCO_LLENO)
        : fallo;
    if (error instanceof Negado) {
      const { estado, codigo, message } = error;
      return c.json({ code: estado, error_code: codigo, msg: message }, estado);
    }
    console.error(error);
    return c.json(
      { code: 500, error_code: 'unexpected_failure', msg: 'Unexpected internal failure' },
      500,
    );
  });

  /** The open session behind a request, marked as used. */
  async function sesionDe(c: Context): Promise<{ usuario: Usuario; sesion: string }> {
    const persona = await leerFicha(ajustes, fichaDe(c.req.raw));
    if (persona instanceof Response || persona.rol !== 'authenticated') {
      throw new Negado(403, 'bad_jwt', 'Invalid access token');
    }
    const { session_id, sub } = persona.claims as { session_id: string; sub: string };
    const [fila] = await base.consulta<{ usuario: Usuario }>(
      `update auth.sessions s set refreshed_at = now() from auth.users u
        where s.id = $1 and u.id = s.user_id and u.id = $2
        returning to_jsonb(u) as usuario`,
      [session_id, sub],
    );
    if (!fila) {
      const [cuenta] = await base.consulta('select from auth.users where id = $1', [sub]);
      throw cuenta ? sesionPerdida() : cuentaPerdida();
    }
    return { usuario: fila.usuario, sesion: session_id };
  }

  rutas.get(RUTA_DE_LLAVES, (c) => c.json({ keys: [parDeLlaves(ajustes).publica] }));

  rutas.post('/otp', async (c) => {
    const cuerpo = await cuerpoDe(c);
    const { captcha_token } = (cuerpo.gotrue_meta_security ?? {}) as { captcha_token?: unknown };
    if (ajustes.verificacionHumana && captcha_token !== FICHA_HUMANA_DE_PRUEBA) {
      throw new Negado(400, 'captcha_failed', 'captcha protection: request disallowed');
    }
    await pedirCodigo(contexto, cuerpo, origenDe(c));
    return c.json({});
  });

  rutas.post('/verify', async (c) => {
    const cuerpo = await cuerpoDe(c);
    return c.json(
      cuerpo.type === 'email_change'
        ? await confirmarCorreo(contexto, cuerpo, origenDe(c))
        : await entrarConCodigo(contexto, cuerpo, origenDe(c)),
    );
  });

  rutas.post('/token', async (c) => {
    const { refresh_token } = await cuerpoDe(c);
    if (c.req.query('grant_type') !== 'refresh_token' || typeof refresh_token !== 'string') {
      throw new Negado(400, 'validation_failed', 'Unsupported grant type');
    }
    return c.json(await refrescarSesion(contexto, refresh_token, origenDe(c)));
  });

  rutas.get('/user', async (c) => c.json(cuenta((await sesionDe(c)).usuario)));

  rutas.put('/user', async (c) => {
    const { usuario, sesion } = await sesionDe(c);
    const { email } = await cuerpoDe(c);
    return c.json(await pedirCambioDeCorreo(contexto, usuario, sesion, email, origenDe(c)));
  });

  rutas.post('/logout', async (c) => {
    const alcance = c.req.query('scope') ?? 'global';
    const abierta = await sesionDe(c).catch((error) => {
      // Its own end is what a closed session asks for. The others are no longer its business.
      if (error instanceof Negado && alcance === 'local') return null;
      throw error;
    });
    if (abierta) {
      await base.consulta(
        `delete from auth.sessions where user_id = $1 and case $3
           when 'local' then id = $2 when 'others' then id <> $2 else true end`,
        [abierta.usuario.id, abierta.sesion, alcance],
      );
    }
    return c.body(null, 204);
  });

  return rutas;
}

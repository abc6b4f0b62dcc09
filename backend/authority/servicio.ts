/*
 * Serves the simulated tax authority over HTTP. Login hands out a signed token whose subject is
 * the sender's number; reception and look-up both go through atender, which turns the token back
 * into that number, fetches the rule to follow and may end the request itself. Reception then
 * leaves the judging and storing to recibir and turns its verdict into a status, unless the rule
 * asks for silence.
 */
import { setTimeout as esperar } from 'node:timers/promises';
import type { HttpBindings } from '@hono/node-server';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import { type Context, Hono } from 'hono';
import { jwtVerify, SignJWT } from 'jose';
import type { Contexto } from '@/backend/server/contexto';
import type { RespuestaDelMH } from '@/lib/fiscal/documentos/respuestaDelMH';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { leerRecibido, recibir } from './recepcion';
import { entradaNegada, type Regla, reglaPara } from './reglas';
import { aceptacion, rechazo } from './respuestas';

type ConLinea = { Bindings: HttpBindings };

/** The line goes dead: whoever asked learns nothing. */
export function colgar(c: Context<ConLinea>): Response {
  // The caller sees a broken connection without a status. The returned marker tells the server
  // adapter not to write a response of its own.
  c.env.incoming.socket.destroy();
  return RESPONSE_ALREADY_SENT;
}

const contestar = (c: Context, respuesta: RespuestaDelMH) =>
  c.json(respuesta, respuesta.estado === 'RECHAZADO' ? 400 : 200);

const noPermitido = (c: Context) =>
  c.json({ status: 'ERROR', body: { descripcionMsg: 'Credenciales inválidas' } }, 401);

/**
 * The tax authority's service, as far as issuers reach it: login, documents, events, look-up. It
 * holds everything to the official schemas and rules, and misbehaves when a rule tells it to.
 */
export function servicioDeHacienda({ base, ajustes }: Contexto): Hono<ConLinea> {
  const rutas = new Hono<ConLinea>();
  // The prefix gives these tokens a key of their own: one signed with the bare setting doesn't
  // verify here.
  const secreto = new TextEncoder().encode(`hacienda:${ajustes.secretoDeFichas}`);

  rutas.post('/seguridad/auth', async (c) => {
    const { user, pwd } = await c.req.parseBody();
    const nit = soloDigitos(String(user ?? ''));
    // entradaNegada has to stay last, as it spends an answer of the rule; a login without a number
    // or password is refused without using one up.
    if (!nit || !pwd || (await entradaNegada(base, nit))) return noPermitido(c);
    const ficha = await new SignJWT({})
      .setProtectedHeader({ alg: 'HS256' })
      .setSubject(nit)
      .setJti(crypto.randomUUID())
      .setExpirationTime('24h')
      .sign(secreto);
    return c.json({
      status: 'OK',
      body: { user: nit, token: `Bearer ${ficha}`, tokenType: 'Bearer' },
    });
  });

  /** Who asks, and how the answer is to go; or the answer, when that is all there is. */
  async function atender(
    c: Context<ConLinea>,
    para: 'dte' | 'evento' | 'consulta',
  ): Promise<{ nit: string; regla: Regla } | Response> {
    const ficha = c.req.header('authorization')?.replace(/^Bearer /, '') ?? '';
    // A missing, malformed or expired token ends the same way: verification rejects, the catch
    // makes it null, and no number is found.
    const nit = (await jwtVerify(ficha, secreto).catch(() => null))?.payload.sub;
    if (!nit) return noPermitido(c);
    // This spends an answer, so it must run once for each request, and only after the token has
    // been verified.
    const regla = await reglaPara(base, nit, para);
    if (regla.modo === 'credenciales') return noPermitido(c);
    // The wait comes before the cut, so a rule with both a delay and 'sin_respuesta' keeps the
    // caller waiting and then drops the line.
    if (regla.demora_ms) await esperar(regla.demora_ms);
    return regla.modo === 'sin_respuesta' ? colgar(c) : { nit, regla };
  }

  // The path doesn't choose the check: the kind is read from the content, so the four share one
  // handler.
  for (const camino of ['recepciondte', 'anulardte', 'contingencia', 'recepcionevento']) {
    rutas.post(`/fesv/${camino}`, async (c) => {
      const pedido = await c.req.json().catch(() => ({}));
      const recibido = leerRecibido(String(pedido.documento ?? ''));
      // Asked before unreadable text is answered, so that credentials and rules apply to it as
      // well; it then counts as a 'dte'.
      const turno = await atender(c, recibido?.clase.para ?? 'dte');
      if (turno instanceof Response) return turno;
      if (!recibido) return contestar(c, rechazo('096', 'EL DOCUMENTO NO SE PUDO LEER'));
      const respuesta = await recibir(base, turno.nit, recibido, turno.regla);
      // By now the verdict is stored. With 'acepta_y_calla' the sender sees only a dead line and
      // can learn the outcome through the look-up.
      return turno.regla.modo === 'acepta_y_calla' ? colgar(c) : contestar(c, respuesta);
    });
  }

  rutas.post('/fesv/recepcion/consultadte/', async (c) => {
    const turno = await atender(c, 'consulta');
    if (turno instanceof Response) return turno;
    const { codigoGeneracion } = await c.req.json().catch(() => ({}));
    const [hallado] = await base.consulta<{
      sello: string;
      anulado: boolean;
      numero: string | null;
      recibido: string;
    }>(
      `select sello, estado = 'anulado' as anulado, numero_control as numero,
              recibido_en as recibido
         from simulador.documentos
        where regexp_replace(nit, '\\D', '', 'g') = $1 and codigo_generacion = $2
          and estado <> 'rechazado'`,
      [turno.nit, String(codigoGeneracion)],
    );
    // A rejecting rule makes a registered document look unknown; rejected ones are already left
    // out by the query.
    if (!hallado || turno.regla.modo === 'rechaza')
      return contestar(c, rechazo('404', 'NO EXISTE UN REGISTRO CON ESE VALOR'));
    // The order of the spreads matters: an annulled document's estado has to come after the
    // acceptance to replace its 'PROCESADO'. For others, spreading false adds nothing.
    return c.json({
      ...aceptacion(hallado.sello, codigoGeneracion, new Date(hallado.recibido)),
      numeroControl: hallado.numero,
      ...(hallado.anulado && { estado: 'INVALIDADO' }),
    });
  });
  return rutas;
}

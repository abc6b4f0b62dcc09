import { setTimeout as esperar } from 'node:timers/promises';
import type { HttpBindings } from '@hono/node-server';
import { type Context, Hono } from 'hono';
import { colgar } from '@/backend/authority/servicio';
import type { Contexto } from '@/backend/server/contexto';
import { tablaDeSimulador } from '@/backend/server/tablaDeSimulador';
import {
  type Comercio,
  comercioDe,
  fichaDeComercio,
  guardarEnlace,
  intentarPago,
  leerEnlace,
  reglaPara,
} from './enlaces';

type ConLinea = { Bindings: HttpBindings };

/** Mounted at `/simulador/wompi`: the gateway's login and API, and what steers them. */
export function servicioDeWompi(contexto: Contexto): Hono<ConLinea> {
  const { base, ajustes } = contexto;
  const rutas = new Hono<ConLinea>();

  /** What this caller gets in place of an answer, if anything. */
  async function tropiezo(c: Context<ConLinea>, comercio: Comercio | null, negativa: 400 | 401) {
    const { modo, demora_ms } = await reglaPara(base, comercio);
    await esperar(demora_ms);
    if (modo === 'sin_respuesta') return colgar(c);
    return !comercio || modo === 'llaves_malas'
      ? c.json({ error: 'invalid_client' }, negativa)
      : null;
  }
  const fichaDe = (c: Context) => c.req.header('authorization')?.replace(/^Bearer /, '') ?? '';

  rutas.post('/connect/token', async (c) => {
    const { grant_type, audience, client_id, client_secret } = await c.req.parseBody();
    const completo =
      grant_type === 'client_credentials' && audience === 'wompi_api' && client_id && client_secret;
    const comercio = completo ? { id: String(client_id), secreto: String(client_secret) } : null;
    return (
      (await tropiezo(c, comercio, 400)) ??
      c.json({ access_token: fichaDeComercio(ajustes, comercio!), expires_in: 3600 })
    );
  });

  rutas.use('/api/*', async (c, seguir) => {
    return (await tropiezo(c, comercioDe(ajustes, fichaDe(c)), 401)) ?? seguir();
  });
  rutas.post('/api/EnlacePago', async (c) => {
    const pedido = await c.req.json();
    const enlace = {
      referencia: pedido.identificadorEnlaceComercio,
      monto: pedido.monto,
      producto: pedido.nombreProducto,
      webhook: pedido.configuracion?.urlWebhook,
      vence: pedido.vigencia?.fechaFin,
      ficha: fichaDe(c),
    };
    if (!Object.values(enlace).every(Boolean)) return c.json({ mensajes: ['Faltan datos'] }, 400);
    return c.json(await guardarEnlace(base, ajustes, enlace));
  });
  /** A merchant sees no link but its own. */
  async function enlaceDe(c: Context<ConLinea>) {
    const [enlace] = await base.consulta<{ id: number; ficha: string; monto: number }>(
      'select id, ficha, monto from simulador.enlaces where id::text = $1',
      [c.req.param('id')],
    );
    const suyo =
      comercioDe(ajustes, enlace?.ficha ?? '')?.id === comercioDe(ajustes, fichaDe(c))?.id;
    return enlace && suyo ? enlace : null;
  }
  const noExiste = (c: Context) => c.json({ mensajes: ['El enlace no existe'] }, 404);

  rutas.get('/api/EnlacePago/:id', async (c) => {
    const enlace = await enlaceDe(c);
    if (!enlace) return noExiste(c);
    const transacciones = await base.consulta(
      `select id as "idTransaccion", aprobada as "esAprobada", es_real as "esReal", $2::float as monto,
              codigo as "codigoAutorizacion", correo
         from simulador.transacciones where enlace_id = $1 order by hecha_en`,
      [enlace.id, enlace.monto],
    );
    return c.json({ idEnlace: enlace.id, monto: enlace.monto, transacciones });
  });
  rutas.put('/api/EnlacePago/:id/desactivar', async (c) => {
    const enlace = await enlaceDe(c);
    if (!enlace) return noExiste(c);
    await base.consulta(
      `update simulador.enlaces set estado = 'desactivado' where id = $1 and estado = 'activo'`,
      [enlace.id],
    );
    return c.json({ idEnlace: enlace.id });
  });

  // Unlike the pay page it takes any link: that is how money comes late.
  rutas.post('/pagar', async (c) => {
    const { intent_id, resultado, correo, avisos, demora_ms } = await c.req.json();
    const enlace = await leerEnlace(base, String(intent_id));
    if (!enlace) return c.json({ error: 'Ese cobro no tiene enlace.' }, 404);
    const intento = { aprobado: resultado !== 'declined', correo, avisos, demoraMs: demora_ms };
    return c.json({ respuestas: await intentarPago(contexto, enlace, intento) });
  });
  rutas.route('/', tablaDeSimulador(base, 'simulador.wompi', ['company_id', 'modo', 'demora_ms']));
  return rutas;
}

/*
 * Gives the simulated authority its control routes and a middleware that can drop an answer. The
 * routes hand out two simulator tables and test certificates; the middleware reads a mark on a
 * stored document to decide whether the caller hears back.
 */
import type { HttpBindings } from '@hono/node-server';
import { Hono, type MiddlewareHandler } from 'hono';
import { uuidDe } from '@/backend/functions/_comun/uuid';
import type { Contexto } from '@/backend/server/contexto';
import { tablaDeSimulador } from '@/backend/server/tablaDeSimulador';
import { certificadoDePrueba } from './certificadoDePrueba';
import { colgar } from './servicio';

/** How tests and people tell the simulated authority what to do, and see what it received. */
export function controlDeHacienda({ base }: Contexto): Hono {
  const rutas = new Hono();
  rutas.route(
    '/hacienda',
    tablaDeSimulador(base, 'simulador.hacienda', [
      'company_id',
      'para',
      'modo',
      'codigo_msg',
      'descripcion_msg',
      'observaciones',
      'demora_ms',
      'veces',
    ]),
  );
  rutas.route(
    '/documentos',
    tablaDeSimulador(base, 'simulador.documentos', [
      'nit',
      'ambiente',
      'numero_control',
      'codigo_generacion',
      'estado',
      'sello',
      'documento',
      'veces_recibido',
      'recibido_en',
    ]),
  );
  rutas.post('/certificado', async (c) => {
    const { nit, nombre } = await c.req.json();
    // A tax number may come as a JSON number, while the certificate works on text.
    return c.text(await certificadoDePrueba({ nit: String(nit), nombre: String(nombre) }));
  });
  return rutas;
}

/** Loses the backend's own answer about a document, where a rule asked for that. */
export const respuestasPerdidas =
  ({ base }: Contexto): MiddlewareHandler<{ Bindings: HttpBindings }> =>
  async (c, seguir) => {
    // A body can be read only once, so the copy is read here and the original is left for the
    // handler.
    const pedido = await c.req.raw
      .clone()
      .json()
      .catch(() => null);
    // The handler runs to its end first: its work is done and only the answer gets lost.
    await seguir();
    // Finding the mark and clearing it is one statement, so each mark costs one answer and the
    // next request gets through.
    const perdidas = await base.consulta(
      `update simulador.documentos set se_corta = false
        where se_corta and codigo_generacion = (select generation_code from public.dtes where id = $1)
        returning id`,
      [uuidDe(pedido?.dteId)],
    );
    if (perdidas.length > 0) c.res = colgar(c);
  };

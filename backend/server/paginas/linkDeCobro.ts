import type { Handler } from 'hono';
import { html } from 'hono/html';
import { uuidDe } from '@/backend/functions/_comun/uuid';
import type { Consultable } from '../base';
import { pagina } from './pagina';

/**
 * A business's permanent pay address leads to the charge that waits at its counter. Older links and
 * those left for later are somebody else's, and an unknown business reads like one without a charge.
 */
export const linkDeCobro =
  (base: Consultable): Handler =>
  async (c) => {
    const [cobro] = await base.consulta<{ url_enlace: string }>(
      `select url_enlace from public.payment_intents
        where company_id = $1 and status = 'pending' and url_enlace is not null
          and created_at > now() - interval '15 minutes' and mode is distinct from 'cuenta_por_cobrar'
        order by created_at desc limit 1`,
      [uuidDe(c.req.param('empresa'))],
    );
    c.header('cache-control', 'no-store');
    if (cobro) return c.redirect(cobro.url_enlace);
    return c.html(
      pagina(
        'No hay un cobro pendiente.',
        html`<p>Pide en el negocio que preparen tu cobro y vuelve a abrir esta página.</p>
<a class="boton" href="">Buscar de nuevo</a>`,
      ),
    );
  };

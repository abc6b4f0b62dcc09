import type { Handler } from 'hono';
import { html } from 'hono/html';
import { uuidDe } from '@/backend/functions/_comun/uuid';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { horaSV } from '@/lib/utils/fechas/fechaEnPalabras';
import type { Consultable } from '../base';
import { pagina } from './pagina';

interface Abierto {
  amount: number;
  url_enlace: string;
  created_at: string;
}

/** Two tills charge at once, and only the customer knows which sale is theirs. */
const elegir = (cobros: Abierto[]) =>
  pagina(
    '¿Cuál es tu cobro?',
    html`<p>Hay varios abiertos en este momento. Toca el tuyo para pagarlo.</p>
${cobros.map(
  ({ amount, url_enlace, created_at }) =>
    html`<p><a class="boton suave" style="display:block" href="${url_enlace}">${formatCurrency(amount)} · ${horaSV(created_at)}</a></p>`,
)}`,
  );

/**
 * A business's permanent pay address leads to the charge that waits at its counter. Older links and
 * those sent or left for later are somebody else's, and an unknown business reads like one without a charge.
 */
export const linkDeCobro =
  (base: Consultable): Handler =>
  async (c) => {
    const cobros = await base.consulta<Abierto>(
      `select amount::float, url_enlace, created_at from public.payment_intents
        where company_id = $1 and status = 'pending' and url_enlace is not null
          and created_at > now() - interval '15 minutes' and mode is distinct from 'cuenta_por_cobrar'
          and mandado_en is null
        order by created_at desc limit 20`,
      [uuidDe(c.req.param('empresa'))],
    );
    c.header('cache-control', 'no-store');
    if (cobros.length > 1) return c.html(elegir(cobros));
    if (cobros[0]) return c.redirect(cobros[0].url_enlace);
    return c.html(
      pagina(
        'No hay un cobro pendiente.',
        html`<p>Pide en el negocio que preparen tu cobro y vuelve a abrir esta página.</p>
<a class="boton" href="">Buscar de nuevo</a>`,
      ),
    );
  };

import type { HttpBindings } from '@hono/node-server';
import { Hono } from 'hono';
import { html } from 'hono/html';
import type { Contexto } from '@/backend/server/contexto';
import { type Html, pagina } from '@/backend/server/paginas/pagina';
import { soloEstaMaquina } from '@/backend/server/soloEstaMaquina';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { type Enlace, intentarPago, leerEnlace, paginaDePago } from './enlaces';

const SIN_PAGO: Record<string, string> = {
  desactivado: 'Este link se canceló y ya no se puede pagar.',
  vencido: 'Este link venció y ya no se puede pagar.',
  pagado: 'Este link ya se pagó.',
};

const marco = (titulo: string, cuerpo: Html) =>
  pagina(titulo, html`${cuerpo}<p><small>Pasarela simulada: aquí no se mueve dinero.</small></p>`);

const negativa = (enlace: Enlace | undefined) =>
  marco(
    'No se puede pagar',
    html`<p>${SIN_PAGO[enlace?.estado ?? ''] ?? 'Este link no existe.'}</p>`,
  );

const formulario = ({ monto, producto }: Enlace) =>
  marco(
    `Paga ${formatCurrency(monto)}`,
    html`<style>
  form { display: grid; gap: 10px; margin: 20px 0 24px; }
  label { display: grid; gap: 6px; margin-bottom: 10px; color: #a7a7a7; font-size: 14px; }
  input { font: inherit; font-size: 17px; padding: 14px 16px; border-radius: 16px; color: #f5f7f6;
    background: #242424; border: 1px solid rgba(255,255,255,.12); }
</style>
<p>${producto}</p>
<form method="post">
  <label>Tu correo <input type="email" name="correo" autocomplete="email" required></label>
  <button name="resultado" value="paid">Pagar</button>
  <button name="resultado" value="declined" class="boton suave" formnovalidate>Rechazar la tarjeta</button>
  <button name="resultado" value="salir" class="boton suave" formnovalidate>Salir sin pagar</button>
</form>`,
  );

/** Mounted at `/pagar`: what the customer sees of the simulated gateway. */
export function rutasDePago(contexto: Contexto): Hono<{ Bindings: HttpBindings }> {
  const { base, ajustes } = contexto;
  const rutas = new Hono<{ Bindings: HttpBindings }>();
  // The app shows the picture on any device; it says no more than its own address.
  rutas.get('/:id/qr.png', async (c) => {
    const { toBuffer } = await import('qrcode');
    const imagen = await toBuffer(paginaDePago(ajustes, c.req.param('id').slice(0, 36)), {
      width: 648,
      margin: 0,
      color: { dark: '#121212', light: '#F5F7F6' },
    });
    return c.body(new Uint8Array(imagen), 200, {
      'content-type': 'image/png',
      'cache-control': 'max-age=86400',
    });
  });
  rutas.on(['GET', 'POST'], '/:id', soloEstaMaquina, async (c) => {
    c.header('cache-control', 'no-store');
    const enlace = await leerEnlace(base, c.req.param('id'));
    if (enlace?.estado !== 'activo') return c.html(negativa(enlace), enlace ? 200 : 404);
    if (c.req.method !== 'POST') return c.html(formulario(enlace));
    const { resultado, correo } = await c.req.parseBody();
    if (resultado !== 'paid' && resultado !== 'declined')
      return c.html(marco('Saliste sin pagar', html`<p>El link sigue activo.</p>`));
    const aprobado = resultado === 'paid';
    await intentarPago(contexto, enlace, { aprobado, correo: String(correo ?? '') });
    return c.html(
      aprobado
        ? marco('Pago aprobado', html`<p>Pagaste ${formatCurrency(enlace.monto)}. Gracias.</p>`)
        : marco('Pago rechazado', html`<p>No se te cobró nada.</p>`),
    );
  });
  return rutas;
}

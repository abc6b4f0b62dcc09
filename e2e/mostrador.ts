/** What the journeys of the selling screens share. */
import { strict as assert } from 'node:assert';
import type { Rutas } from '@/app/routes';
import { sembrarDemo } from '@/backend/seed/demo';
import { DEMO } from '@/backend/seed/ids';
import type { PagoDelResumen } from '@/lib/fiscal/documentos/documento';
import { formatNumber } from '@/lib/utils/dinero/formatCurrency';
import { enRuta, entrarComo } from './entrar';
import { irA } from './irA';
import { hastaQue, manos } from './manos';
import type { Viaje } from './viaje';

interface Documento {
  id: string;
  document_type: string;
  status: string;
  total: number;
  location_id: string;
  client_name: string;
  client_email: string | null;
  email_sent_to: string | null;
  dte_json: { resumen: { pagos: PagoDelResumen[]; totalExenta: number } };
}

/** The demo's bakery with somebody at a selling screen; what is read is what was written since. */
export async function alMostrador<R extends keyof Rutas>(
  viaje: Viaje,
  ruta: R,
  { parametros, correo = 'caja@ejemplo.test', antes }: Opciones<R> = {},
) {
  const { pagina, respaldo } = viaje;
  const sql = <F>(texto: string, ...valores: unknown[]) =>
    respaldo.base.consulta<F & object>(texto, valores);
  await sembrarDemo(respaldo);
  if (antes) await sql(antes);
  const viejos = (
    await sql<{ id: string }>(
      'select id from dtes union select id from payments union select id from payment_intents',
    )
  ).map(({ id }) => id);
  await entrarComo(pagina, respaldo, correo);
  const deHoy = await pagina.getByLabel(/^Ventas de hoy: [\d,.]+ /).getAttribute('aria-label');
  const vendidoAntes = Number(deHoy!.replace(/[^\d.]/g, ''));
  await irA(pagina, ruta, parametros);

  const documentos = () =>
    sql<Documento>(
      'select *, total::float from dtes where id <> all($1) order by created_at',
      viejos,
    );
  const pagos = () =>
    sql<{ amount: number; payment_method: string; dte_id: string | null }>(
      'select amount::float, payment_method, dte_id from payments where id <> all($1) order by created_at',
      viejos,
    );
  const cobros = () =>
    sql<{ id: string; status: string; mode: string | null }>(
      'select id, status, mode from payment_intents where id <> all($1) order by created_at',
      viejos,
    );
  return {
    ...manos(pagina),
    sql,
    documentos,
    pagos,
    cobros,
    radio: (name: string) => pagina.getByRole('radio', { name, exact: true }),
    existencias: async (producto: number) =>
      (
        await sql<{ stock: number }>(
          'select stock from products where id = $1',
          DEMO.producto(producto),
        )
      )[0]!.stock,
    /** The charge whose QR is on the screen. */
    async cobroEnPantalla() {
      await pagina.getByLabel('Código QR de pago').first().waitFor();
      return (await cobros()).at(-1)!.id;
    },
    /** The sale ended as one sealed document, with these payments and no others. */
    async unaSolaVenta(total: number, esperados: [metodo: string, monto: number][]) {
      await hastaQue(async () => {
        const todos = await pagos();
        // A refused sale has its money noted too.
        const sellada = (await documentos()).some(({ status }) => status === 'accepted');
        return sellada && todos.length > 0 && todos.every(({ dte_id }) => dte_id);
      }, 'the sealed document and its payments');
      const [documento, ...otros] = await documentos();
      assert.deepEqual([documento?.status, documento?.total, otros], ['accepted', total, []]);
      assert.deepEqual(
        await pagos(),
        esperados.map(([payment_method, amount]) => ({
          amount,
          payment_method,
          dte_id: documento!.id,
        })),
      );
      return documento!;
    },
    /** Home shows the day's sales, and so much more than at the start. */
    async inicioSuma(monto: number) {
      await enRuta(pagina, 'Home');
      await pagina
        .getByLabel(`Ventas de hoy: ${formatNumber(vendidoAntes + monto)} dólares`)
        .waitFor();
    },
  };
}

interface Opciones<R extends keyof Rutas> {
  parametros?: Rutas[R];
  correo?: string;
  /** A statement that changes the demo before anybody signs in. */
  antes?: string;
}

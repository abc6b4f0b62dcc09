import { createHmac, randomUUID } from 'node:crypto';
import type { SupabaseClient } from '@supabase/supabase-js';
import { conectarConWompi, llavesDePrueba } from '@/backend/seed/wompi';
import { totalesDe } from '@/emission/builders/totalesDe';
import type { CobroCreado, PedidoDeCobro } from '@/lib/cobros/pedidoDeCobro';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import type { Servidor } from '../server/servidor';

/** Connects a business to the simulated gateway and accepts its fee. The demo's bakery is so already. */
export const conWompi = ({ base, ajustes }: Servidor, companyId: string) =>
  conectarConWompi(base, ajustes, companyId);

/** A Factura of one line for nobody in particular. */
export const unaVenta = (precio: number, cambios: Partial<DTERequest> = {}): DTERequest => ({
  dteId: randomUUID(),
  documentType: '01',
  paymentCondition: 1,
  items: [{ description: 'Venta', quantity: 1, unitPrice: precio, iva_inclusive: true }],
  ...cambios,
});

/** Asks for the charge of a sale as a phone does, and answers the function's reply. */
export async function pedirCobro(
  cliente: SupabaseClient,
  company_id: string,
  solicitud: DTERequest,
  cambios: Partial<PedidoDeCobro> = {},
): Promise<CobroCreado & { success: boolean; code?: string; error?: string }> {
  const body: PedidoDeCobro = {
    company_id,
    amount: totalesDe(solicitud).total,
    mode: 'cobro_only',
    descripcion: 'Venta',
    rail: 'enlace',
    solicitud,
    ...cambios,
  };
  const { data, error } = await cliente.functions.invoke('wompi-merchant-charge', { body });
  if (error) throw error;
  return data;
}

/** The newest charge of all, for journeys that made it on the screen. */
export async function ultimoCobro({ base }: Servidor): Promise<string | undefined> {
  const [cobro] = await base.consulta<{ id: string }>(
    'select id from payment_intents order by created_at desc limit 1',
  );
  return cobro?.id;
}

interface Pago {
  resultado?: 'paid' | 'declined';
  correo?: string;
  avisos?: number;
  demora_ms?: number;
}

/**
 * The customer pays, whatever became of the link. When it returns the backend has heard of it, and has
 * issued what it issues at once.
 */
export async function pagarCobro({ url }: Servidor, intent_id: string, pago: Pago = {}) {
  const respuesta = await fetch(`${url}/simulador/wompi/pagar`, {
    method: 'POST',
    body: JSON.stringify({ intent_id, ...pago }),
  });
  const { respuestas, error } = await respuesta.json();
  if (error || respuestas.some((estado: number) => estado !== 200))
    throw new Error(`The notice was not taken: ${error ?? respuestas}`);
}

/** The notice of an approved payment, signed by a business's account: to be sent when and as often as one likes. */
export function avisoDePago(companyId: string, cobro: string, Monto: number) {
  const body = JSON.stringify({
    IdTransaccion: `de-${cobro}`,
    ResultadoTransaccion: 'ExitosaAprobada',
    Monto,
    EsProductiva: true,
    EnlacePago: { IdentificadorEnlaceComercio: cobro },
    cliente: { Email: `${cobro}@ejemplo.test` },
  });
  const wompi_hash = createHmac('sha256', llavesDePrueba(companyId).apiSecret)
    .update(body)
    .digest('hex');
  return { method: 'POST', headers: { wompi_hash }, body };
}

/** Runs one of the clock's functions, as a hosted project's scheduler does. */
export async function darCuerda({ url, ajustes }: Servidor, funcion: string): Promise<void> {
  const respuesta = await fetch(`${url}/functions/v1/${funcion}`, {
    method: 'POST',
    headers: { authorization: `Bearer ${ajustes.claveDeServicio}` },
  });
  if (!respuesta.ok) throw new Error(await respuesta.text());
}

/**
 * A pass of the job, as if the minute that a phone gets and every claim and turn had run out, and the
 * parts of a split had been paid so many `minutos` earlier.
 */
export async function pasarSinTelefono(servidor: Servidor, { minutos = 0 } = {}): Promise<void> {
  const { base } = servidor;
  if (minutos)
    await base.transaccion(async (tx) => {
      // No trigger lets the instant of a payment be moved.
      await tx.consulta('alter table payment_intents disable trigger cuidar');
      await tx.consulta(
        `update payment_intents set updated_at = updated_at - make_interval(mins => $1)
          where status = 'paid' and mode = 'porcion_dividida'`,
        [minutos],
      );
      await tx.consulta('alter table payment_intents enable trigger cuidar');
    });
  await base.consulta(
    `update payment_intents set reclamado_por = coalesce(reclamado_por, 'backend'), reclamado_en = null
      where status = 'paid' and dte_id is null`,
  );
  await base.consulta(`delete from privado.emisiones where aparato not like 'servidor %'`);
  await darCuerda(servidor, 'emitir-cobros');
}

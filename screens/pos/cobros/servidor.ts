import type { Empresa } from '@/lib/api/filas';
import { llamar } from '@/lib/api/invocar';
import { filaDe, SIN_CONEXION } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import type { CobroCreado, PedidoDeCobro } from '@/lib/cobros/pedidoDeCobro';
import { CONSENTIMIENTO_DE_COBROS } from '@/lib/cobros/tarifa';

/** Longer than the backend waits for the gateway. */
const PLAZO_MS = 30_000;

interface Rechazo {
  success?: boolean;
  code?: string;
  error?: string;
}

export type Creacion =
  | ({ ok: true } & CobroCreado)
  | {
      ok: false;
      /** The gateway does not know the business's keys, or there are none. */
      sinConectar: boolean;
      /** An earlier charge of this very sale that was paid after all. */
      yaPagado: string | null;
      error: string;
    };

/** Asks for a charge. Never throws. */
export async function crearCobro(pedido: PedidoDeCobro): Promise<Creacion> {
  const { cuerpo, sinConexion } = await llamar<CobroCreado & Rechazo>(
    'wompi-merchant-charge',
    pedido,
    PLAZO_MS,
  );
  if (cuerpo?.success === true) return { ...cuerpo, ok: true };
  return {
    ok: false,
    sinConectar: cuerpo?.code === 'not_connected',
    yaPagado: cuerpo?.code === 'paid' ? cuerpo.intentId : null,
    error: cuerpo?.error || (sinConexion ? SIN_CONEXION : 'No se pudo generar el cobro.'),
  };
}

/** "sin_respuesta": it may still be paid. Never throws. */
export async function cancelarCobro(
  company_id: string,
  intent_id: string,
): Promise<'cancelado' | 'pagado' | 'sin_respuesta'> {
  const { cuerpo } = await llamar<Rechazo>(
    'wompi-merchant-charge',
    { action: 'cancel', company_id, intent_id },
    PLAZO_MS,
  );
  if (cuerpo?.success === true) return 'cancelado';
  return cuerpo?.code === 'paid' ? 'pagado' : 'sin_respuesta';
}

/** The business's permanent address offers it to nobody else. Nobody waits for this, and it never throws. */
export async function anotarLinkMandado(id: string): Promise<void> {
  await supabase
    .from('payment_intents')
    .update({ mandado_en: new Date().toISOString() })
    .eq('id', id);
}

export const leerBanderas = (empresaId: string) =>
  filaDe<Pick<Empresa, 'payments_enabled' | 'cobros_enabled'>>(
    supabase
      .from('companies')
      .select('payments_enabled, cobros_enabled')
      .eq('id', empresaId)
      .retry(false)
      .maybeSingle(),
  );

/** Its message is the whole sentence for the user. */
export class NoSeAceptoLaTarifa extends Error {
  override readonly name = 'NoSeAceptoLaTarifa';
}

export const TARIFA_SIN_ACTIVAR = 'No se pudo activar la tarifa. Inténtalo de nuevo.';

async function consentir(company_id: string, user_id: string): Promise<boolean> {
  const { tipo: consent_type, version: tos_version } = CONSENTIMIENTO_DE_COBROS;
  const suyo = { user_id, company_id, consent_type };
  const previo = await supabase
    .from('consent_records')
    .select('id')
    .match(suyo)
    .limit(1)
    .retry(false);
  if (previo.error) return false;
  if (previo.data.length > 0) return true;
  const { error } = await supabase.from('consent_records').insert({ ...suyo, tos_version });
  return !error;
}

/** Leaves who accepted which terms, then switches the business's card charges on. */
export async function aceptarTarifa(companyId: string, userId: string): Promise<void> {
  if (!(await consentir(companyId, userId)))
    throw new NoSeAceptoLaTarifa(
      'No pudimos guardar tu aceptación. Revisa tu conexión e inténtalo de nuevo.',
    );
  const { data, error } = await supabase
    .from('companies')
    .update({ cobros_enabled: true, cobros_terms_accepted_at: new Date().toISOString() })
    .eq('id', companyId)
    .select('cobros_enabled')
    .maybeSingle();
  if (error) throw new NoSeAceptoLaTarifa(TARIFA_SIN_ACTIVAR);
  if (!data?.cobros_enabled)
    throw new NoSeAceptoLaTarifa('La tarifa la acepta el dueño del negocio, desde su cuenta.');
}

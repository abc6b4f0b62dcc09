import type { Leida } from '@/lib/api/filas';
import { nombreDeCanal } from '@/lib/api/nombreDeCanal';
import { supabase } from '@/lib/api/supabase';
import { conPlazo } from '@/lib/utils/conPlazo';

const COLUMNAS =
  'id, amount, status, mode, correlativo, referencia, wompi_authorization_code, wompi_tx_id, payer_email';

/** A gateway charge, as the counter follows it. */
export type Cobro = Leida<'payment_intents', typeof COLUMNAS>;

/** Null when it could not be read. */
export async function leerCobro(id: string): Promise<Cobro | null> {
  const { data } = await supabase
    .from('payment_intents')
    .select(COLUMNAS)
    .eq('id', id)
    .retry(false)
    .maybeSingle();
  return data;
}

const PLAZO_MS = 4_000;

/** The charge that has paid a whole sale; null when there is none, or no answer in time. */
export async function leerCobroPagado(ventaId: string): Promise<Cobro | null> {
  const consulta = supabase
    .from('payment_intents')
    .select(COLUMNAS)
    .match({ venta_id: ventaId, status: 'paid' })
    .retry(false);
  const respuesta = await conPlazo(Promise.resolve(consulta), PLAZO_MS).catch(() => null);
  return respuesta?.data?.find(({ mode }) => mode !== 'porcion_dividida') ?? null;
}

/** Asks that the backend issue the charge's document when it is paid. Answers the row, if it came back. */
export async function ponerPorCobrar(id: string): Promise<Cobro | null> {
  const { data } = await supabase
    .from('payment_intents')
    .update({ mode: 'cuenta_por_cobrar' })
    .eq('id', id)
    .select(COLUMNAS)
    .maybeSingle();
  return data;
}

const SONDEO_MS = 3_000;

/**
 * Reports a charge's row, by its channel and by a poll in case the channel is down: the same state
 * may come many times. Answers the function that stops both.
 */
export function vigilarCobro(id: string, canal: string, alVer: (cobro: Cobro) => void): () => void {
  const sondear = () => leerCobro(id).then((cobro) => cobro && alVer(cobro));
  const reloj = setInterval(sondear, SONDEO_MS);
  const abierto = supabase
    .channel(nombreDeCanal(`${canal}${id}`))
    .on<Cobro>(
      'postgres_changes',
      { event: 'UPDATE', schema: 'public', table: 'payment_intents', filter: `id=eq.${id}` },
      (cambio) => alVer(cambio.new),
    )
    // What happened before the channel stood is not told afterwards.
    .subscribe((estado) => estado === 'SUBSCRIBED' && sondear());
  return () => {
    clearInterval(reloj);
    supabase.removeChannel(abierto);
  };
}

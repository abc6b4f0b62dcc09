import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { todasLasFilas } from '@/lib/api/todasLasFilas';
import { aCentavos, aDolares } from '@/lib/utils/dinero/centavos';

/** The charges of the device's month that brought real money: the fee is owed on those. */
export async function leerEsteMes(empresaId: string, hoy: Date) {
  const primero = new Date(hoy.getFullYear(), hoy.getMonth(), 1);
  const cobros = await todasLasFilas((desde, hasta) =>
    supabase
      .from('payment_intents')
      .select('amount')
      .match({ company_id: empresaId, status: 'paid' })
      .not('es_productivo', 'is', false)
      .gte('created_at', primero.toISOString())
      .order('created_at')
      .order('id')
      .range(desde, hasta)
      .retry(false),
  );
  const centavos = cobros.reduce((suma, { amount }) => suma + aCentavos(amount), 0);
  return { cuantos: cobros.length, volumen: aDolares(centavos) };
}

/** Only a payment tells whether the gateway account moves real money. Null before the first. */
export async function leerSiEsProductivo(empresaId: string): Promise<boolean | null> {
  const [ultimo] = datosDe(
    await supabase
      .from('payment_intents')
      .select('es_productivo')
      .eq('company_id', empresaId)
      .not('es_productivo', 'is', null)
      .order('created_at', { ascending: false })
      .limit(1)
      .retry(false),
  );
  return ultimo?.es_productivo ?? null;
}

/** Whoever does not run the business gets none. */
export const leerComisiones = async (empresaId: string) =>
  datosDe(
    await supabase
      .from('merchant_fee_charges')
      .select('period, volume, tx_count, fee_percent, fee_amount, status')
      .eq('company_id', empresaId)
      .order('period', { ascending: false })
      .limit(6)
      .retry(false),
  );

export type Comision = Awaited<ReturnType<typeof leerComisiones>>[number];

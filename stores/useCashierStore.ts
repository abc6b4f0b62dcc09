import type { Fila, Nueva } from '@/lib/api/filas';
import { datosDe, mensajeDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { crearTienda } from './crearTienda';
import { publicadorDe } from './vaciarLaMemoria';

/** A payment that the register took. Its id is chosen beforehand, so that a repeat notes it once. */
export type NuevoPago = Nueva<'payments'> & { id: string };

export type Pago = Fila<'payments'>;

type Registro = { error: null; pago: Pago } | { error: string; pago?: undefined };

interface CashierState {
  payments: Pago[];
  loading: boolean;
  error: string | null;
  /**
   * Answers the row that stands under the payment's id: after a lost answer that is the earlier
   * try's, whatever this one says. Tries twice and never throws.
   */
  recordPayment(pago: NuevoPago): Promise<Registro>;
}

async function anotar(pago: NuevoPago): Promise<Pago> {
  const [nuevo] = datosDe(
    await supabase.from('payments').upsert(pago, { ignoreDuplicates: true }).select('*'),
  );
  return (
    nuevo ??
    datosDe(await supabase.from('payments').select('*').eq('id', pago.id).retry(false).single())
  );
}

export const useCashierStore = crearTienda<CashierState>((set, get) => ({
  payments: [],
  loading: false,
  error: null,

  recordPayment: async (nuevo) => {
    const publicar = publicadorDe(set);
    publicar({ loading: true, error: null });
    try {
      const pago = await anotar(nuevo).catch(() => anotar(nuevo));
      const otros = get().payments.filter(({ id }) => id !== pago.id);
      publicar({ payments: [...otros, pago], loading: false });
      return { error: null, pago };
    } catch (fallo) {
      const error = mensajeDe(fallo, 'No se pudo registrar el pago.');
      publicar({ error, loading: false });
      return { error };
    }
  },
}));

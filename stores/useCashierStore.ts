import { datosDe, mensajeDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { crearTienda } from './crearTienda';
import { publicadorDe } from './vaciarLaMemoria';

/** A payment that the register took, as it is written; what is left out is null in the row. */
export interface NuevoPago {
  company_id: string;
  amount: number;
  payment_method: string;
  payment_status: 'completed';
  channel: string;
  payment_date: string;
  created_by: string | null;
  location_id?: string | null;
  dte_id?: string | null;
  notes?: string | null;
  payer_email?: string | null;
  payer_name?: string | null;
  reference?: string | null;
  wompi_authorization_code?: string | null;
  wompi_transaction_id?: string | null;
}

export type Pago = NuevoPago & { id: string; created_at: string };

type Registro = { error: null; id: string } | { error: string; id?: undefined };

interface CashierState {
  payments: Pago[];
  loading: boolean;
  error: string | null;
  /** Never throws: callers attach the id to the document they issue, or go on without it. */
  recordPayment(pago: NuevoPago): Promise<Registro>;
}

export const useCashierStore = crearTienda<CashierState>((set, get) => ({
  payments: [],
  loading: false,
  error: null,

  recordPayment: async (pago) => {
    const publicar = publicadorDe(set);
    publicar({ loading: true, error: null });
    try {
      const fila = datosDe<Pago>(
        await supabase
          .from('payments')
          .insert({ ...pago })
          .select('*')
          .single(),
      );
      publicar({ payments: [...get().payments, fila], loading: false });
      return { error: null, id: fila.id };
    } catch (fallo) {
      const error = mensajeDe(fallo, 'No se pudo registrar el pago.');
      publicar({ error, loading: false });
      return { error };
    }
  },
}));

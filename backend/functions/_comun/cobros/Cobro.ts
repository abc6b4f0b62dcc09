import type { Fila } from '@/lib/api/filas';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { entorno } from '../entorno';

export type Cobro = Fila<'payment_intents'>;

/** One that carries its whole sale: all but the parts of a split. */
export type CobroConVenta = Cobro & { solicitud: DTERequest; venta_id: string };

export const llevaSuVenta = (cobro: Cobro): cobro is CobroConVenta => !!cobro.solicitud;

export async function leerCobro(id: string | null): Promise<Cobro | undefined> {
  const [cobro] = await entorno().consulta<Cobro>(
    'select * from public.payment_intents where id = $1',
    [id],
  );
  return cobro;
}

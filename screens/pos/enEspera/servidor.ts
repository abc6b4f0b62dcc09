import type { Leida } from '@/lib/api/filas';
import type { EstadoDeVenta } from '@/lib/api/leerVentas';
import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import type { VentaLista } from '../ventaRapida/lista/VentaLista';

const COLUMNAS_DTE = 'total, control_number, client_name, token, seal, created_at, solicitud';
const COLUMNAS_FSV = 'correlativo, total, token, created_at, documento';

/** The document that a sale turned out to have, as the quick sale shows it. */
export async function leerSalida({
  id,
  tipo,
}: NonNullable<EstadoDeVenta['documento']>): Promise<VentaLista> {
  if (fichaDte(tipo)) {
    const fila = datosDe<Leida<'dtes', typeof COLUMNAS_DTE>>(
      await supabase.from('dtes').select(COLUMNAS_DTE).eq('id', id).retry(false).single(),
    );
    return {
      dteId: id,
      correlativo: 0,
      amount: Number(fila.total),
      metodo: fila.solicitud?.paymentMethod ?? '01',
      fecha: new Date(fila.created_at),
      numeroControl: fila.control_number,
      cliente: fila.client_name,
      token: fila.token,
      sellada: !!fila.seal,
    };
  }
  const fila = datosDe<Leida<'fsv_documentos', typeof COLUMNAS_FSV>>(
    await supabase.from('fsv_documentos').select(COLUMNAS_FSV).eq('id', id).retry(false).single(),
  );
  return {
    id,
    correlativo: Number(fila.correlativo),
    amount: Number(fila.total),
    metodo: fila.documento.metodoPago ?? '01',
    fecha: new Date(fila.created_at),
    token: fila.token,
  };
}

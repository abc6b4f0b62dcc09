import type { Leida } from '@/lib/api/filas';
import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import type { CierreDeVenta } from '@/lib/fiscal/documentos/solicitud';
import type { VentaLista } from '../ventaRapida/lista/VentaLista';

const COLUMNAS_DTE =
  'id, status, total, control_number, client_name, token, seal, created_at, solicitud';
const COLUMNAS_FSV = 'id, solicitud_id, correlativo, total, token, created_at, documento';

/** The document that a sale turned out to have. */
export interface Salida {
  ventaId: string;
  /** What it says of its money, which another phone may have taken. */
  cierre?: CierreDeVenta;
  lista: VentaLista;
}

const SIN_SALIR = ['draft', 'rejected'];

const deFactura = (fila: Leida<'dtes', typeof COLUMNAS_DTE>): Salida => ({
  ventaId: fila.id,
  cierre: fila.solicitud?.cierre,
  lista: {
    dteId: fila.id,
    correlativo: 0,
    amount: Number(fila.total),
    metodo: fila.solicitud?.paymentMethod ?? '01',
    fecha: new Date(fila.created_at),
    numeroControl: fila.control_number,
    cliente: fila.client_name,
    token: fila.token,
    sellada: !!fila.seal,
  },
});

const deSimplificada = (
  ventaId: string,
  fila: Leida<'fsv_documentos', typeof COLUMNAS_FSV>,
): Salida => ({
  ventaId,
  lista: {
    id: fila.id,
    correlativo: Number(fila.correlativo),
    amount: Number(fila.total),
    metodo: fila.documento.metodoPago ?? '01',
    fecha: new Date(fila.created_at),
    token: fila.token,
  },
});

/** The money of these sales: what was taken with a document bears its id, what came before it names it. */
const deEstasVentas = (ventas: string[]) => `id.in.(${ventas}),venta_id.in.(${ventas})`;

/** Of these sales, those whose document is out: an invoice, or a simplified one. A failure throws. */
export async function leerSalidas(empresaId: string, ventas: string[]): Promise<Salida[]> {
  const [facturas, simplificadas, conTarjeta, conSuDinero] = await Promise.all([
    supabase
      .from('dtes')
      .select(COLUMNAS_DTE)
      .eq('company_id', empresaId)
      .in('id', ventas)
      .retry(false),
    supabase
      .from('fsv_documentos')
      .select(COLUMNAS_FSV)
      .eq('company_id', empresaId)
      .in('solicitud_id', ventas)
      .retry(false),
    // A receipt that came with a gateway payment bears the charge's id, and the charge knows its sale.
    supabase
      .from('payment_intents')
      .select(`venta_id, fsv_documentos!inner(${COLUMNAS_FSV})`)
      .eq('company_id', empresaId)
      .in('venta_id', ventas)
      .retry(false),
    // A refused one may have gone on under another document.
    supabase
      .from('payments')
      .select(`id, venta_id, dtes!inner(${COLUMNAS_DTE})`)
      .eq('company_id', empresaId)
      .or(deEstasVentas(ventas))
      .retry(false),
  ]);
  return [
    ...datosDe(facturas)
      .filter(({ status }) => !SIN_SALIR.includes(status))
      .map(deFactura),
    ...datosDe(simplificadas).map((fila) => deSimplificada(fila.solicitud_id!, fila)),
    ...datosDe(conTarjeta).map((cobro) => deSimplificada(cobro.venta_id!, cobro.fsv_documentos)),
    ...datosDe(conSuDinero)
      .filter(({ dtes }) => !ventas.includes(dtes.id) && !SIN_SALIR.includes(dtes.status))
      .map(({ id, venta_id, dtes }) => ({
        ...deFactura(dtes),
        ventaId: ventas.includes(id) ? id : venta_id!,
      })),
  ];
}

/** Of these sales, those whose money went back to the customer: no document is missing any more. */
export async function leerDevueltas(empresaId: string, ventas: string[]): Promise<string[]> {
  const pagos = datosDe(
    await supabase
      .from('payments')
      .select('id, venta_id, devuelto_en')
      .eq('company_id', empresaId)
      .or(deEstasVentas(ventas))
      .retry(false),
  );
  return ventas.filter((venta) => {
    const suyos = pagos.filter(({ id, venta_id }) => id === venta || venta_id === venta);
    return suyos.length > 0 && suyos.every(({ devuelto_en }) => devuelto_en);
  });
}

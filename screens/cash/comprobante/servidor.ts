import type { Leida } from '@/lib/api/filas';
import { leerDiaDeCaja } from '@/lib/api/leerDiaDeCaja';
import { leerPartesCobradas } from '@/lib/api/leerPartesCobradas';
import { datosDe, filaDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { encargoDe, soltarEncargo } from '@/screens/pos/encargos/servidor';
import type { CobroHuerfano } from './armarComprobanteQueFalta';

const ANULADOS = ['cancelled', 'anulado'];

/** The request that a gateway charge was made for; a part of a split has none. */
async function solicitudDelCobro(id: string) {
  const [cobro] = datosDe(await supabase.from('payment_intents').select('solicitud').eq('id', id));
  return cobro?.solicitud?.dteId ? cobro.solicitud : null;
}

const leerDocumento = (id: string) =>
  filaDe<Leida<'dtes', 'status'>>(
    supabase.from('dtes').select('status').eq('id', id).maybeSingle(),
  );

/** The simplified invoice that a sale had, once it is invalidated. */
const leerReciboAnulado = (ventaId: string) =>
  filaDe<Leida<'fsv_documentos', 'id'>>(
    supabase
      .from('fsv_documentos')
      .select('id')
      .eq('solicitud_id', ventaId)
      .not('anulado_at', 'is', null)
      .maybeSingle(),
  );

/** A restaurant account that is still being served: its other guests have yet to pay. */
const leerCuentaAbierta = (id: string) =>
  filaDe<Leida<'mesa_cuentas', 'nombre'>>(
    supabase
      .from('mesa_cuentas')
      .select('nombre')
      .eq('id', id)
      .is('cerrada_en', null)
      .is('dte_id', null)
      .maybeSingle(),
  );

/** A payment as it stands this moment, and what it still needs. */
export async function leerCobroSinComprobante(id: string) {
  const [leido, solicitud] = await Promise.all([
    supabase
      .from('payments')
      .select(
        'company_id, location_id, amount, payment_method, channel, created_at, venta_id, devuelto_en',
      )
      .eq('id', id)
      .single(),
    solicitudDelCobro(id),
  ]);
  const pago = datosDe(leido);
  if (pago.devuelto_en) return { que: 'nada' } as const;
  const ventaId = pago.venta_id ?? solicitud?.dteId;
  const documento = ventaId ? await leerDocumento(ventaId) : null;
  // Asked last: a document that the backend stored since the charge was read shows here.
  const { pagos } = await leerDiaDeCaja(pago.company_id, diaSV(pago.created_at));
  const enSuDia = pagos.find((uno) => uno.id === id);
  if (!enSuDia) throw new Error('Ese cobro es de otro ambiente.');
  if (enSuDia.dte_id || enSuDia.fsv_documento_id) return { que: 'nada' } as const;
  if (enSuDia.por_devolver) return { que: 'devolver', pago: enSuDia } as const;
  // It stands on other money, and is not out yet.
  if (documento && !ANULADOS.includes(documento.status)) return { que: 'empezado' } as const;

  const cobro: CobroHuerfano = {
    id,
    monto: pago.amount,
    metodo: pago.payment_method || '01',
    canal: pago.channel || 'directo',
    lugar: pago.location_id,
  };
  if (!ventaId) return { que: 'emitir', cobro } as const;
  if (documento || (await leerReciboAnulado(ventaId)))
    return { que: 'anulada', pago: enSuDia, cobro } as const;
  if (solicitud) {
    const venta = { id: ventaId, document_type: solicitud.documentType, solicitud };
    return { que: 'emitir', cobro, venta } as const;
  }
  const [cuenta, partes, encargo] = await Promise.all([
    leerCuentaAbierta(ventaId),
    leerPartesCobradas(ventaId),
    encargoDe(pago.company_id, ventaId),
  ]);
  // Its document has just gone out.
  if (!partes.length) return { que: 'nada' } as const;
  const { lugar, canal } = cobro;
  return { que: 'parte', cuenta, encargo, anticipo: { ventaId, partes, lugar, canal } } as const;
}

/** An order was called off: all that was paid of it has gone back, and nobody charges the rest. */
export async function devolverLoCobrado(ventaId: string): Promise<void> {
  for (const { id } of await leerPartesCobradas(ventaId)) await marcarDevuelto(id);
  await soltarEncargo(ventaId);
}

/** The money has gone back to the customer; or it is noted twice, with another invoice of its sale. */
export async function marcarDevuelto(p_pago_id: string, p_repetido = false): Promise<void> {
  const { error } = await supabase.rpc('marcar_devuelto', { p_pago_id, p_repetido });
  if (error) throw error;
}

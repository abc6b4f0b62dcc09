import { supabase } from '@/lib/api/supabase';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import { pagoDeLaVenta } from './builders/pagoDeLaVenta';
import type { FilaDte } from './servidor';

/** Each write is tried twice, and a failure is only logged. */
async function anotar(
  que: string,
  escribir: () => PromiseLike<{ error: { message: string } | null }>,
): Promise<void> {
  for (let vez = 1; vez <= 2; vez += 1) {
    const { error } = await escribir();
    if (!error) return;
    console.warn(`${que}, intento ${vez}:`, error.message);
  }
}

async function anotarElDinero(fila: FilaDte, solicitud: DTERequest): Promise<void> {
  const { cierre } = solicitud;
  if (cierre?.pagos.length)
    await anotar('No se enlazaron los pagos', () =>
      supabase
        .from('payments')
        .update({ dte_id: fila.id })
        .in('id', cierre.pagos)
        .is('dte_id', null),
    );
  if (cierre?.cobrada) return;
  const pago = pagoDeLaVenta(fila.dte_json, solicitud);
  if (!pago) return;
  const { id, company_id, location_id } = fila;
  await anotar('No se anotó el pago', () =>
    supabase
      .from('payments')
      // One payment for a document: it bears the document's id.
      .upsert({ id, company_id, location_id, dte_id: id, ...pago }, { ignoreDuplicates: true }),
  );
}

/**
 * Settles what a sale leaves to do once its document is out: stock, money, the restaurant's account.
 * Nobody waits for it, and each of these happens once for a document, whichever phones ask for it and
 * however often. Only for requests that ask for it: whoever sells in another way does this alone.
 */
export async function cerrarVenta(fila: FilaDte, solicitud: DTERequest): Promise<void> {
  const { cierre } = solicitud;
  if (!cierre) return;
  await Promise.all([
    fichaDte(fila.document_type)?.cobra &&
      anotar('No se bajaron las existencias', () =>
        supabase.rpc('bajar_existencias', { p_dte_id: fila.id }),
      ),
    anotarElDinero(fila, solicitud),
    cierre.cuentaDeMesa &&
      anotar('No se cerró la cuenta de la mesa', () =>
        supabase.from('mesa_cuentas').update({ dte_id: fila.id }).eq('id', cierre.cuentaDeMesa!),
      ),
  ]);
}

import { randomUUID } from 'node:crypto';
import { entorno } from '../entorno';
import type { Cobro } from './Cobro';

/**
 * The sale's id went to a document that is none of this money's: with the other parts of its split it is a
 * sale of its own, which gets its own document.
 */
export const apartarVenta = ({ id, solicitud }: Cobro): Promise<void> =>
  entorno().transaccion(async (tx) => {
    const venta_id = randomUUID();
    const suyos = await tx.consulta<{ id: string }>(
      `update public.payments p set venta_id = $2 from public.payments este
        where este.id = $1 and p.company_id = este.company_id and p.venta_id = este.venta_id
          and p.dte_id is null and p.fsv_documento_id is null and p.devuelto_en is null
          and (p.id = este.id or not (privado.pago_entero(p) or privado.pago_entero(este)))
       returning p.id`,
      [id, venta_id],
    );
    await tx.consulta(
      `update public.payment_intents set venta_id = $2, solicitud = $3, reclamado_en = null
        where id = any ($1)`,
      [suyos.map((pago) => pago.id), venta_id, solicitud && { ...solicitud, dteId: venta_id }],
    );
  });

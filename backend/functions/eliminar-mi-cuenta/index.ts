/*
 * Sets a date for deleting the caller's account, once nothing is left to transmit and the
 * confirmation code holds. The checks, the plan and the email share one transaction. Cancelling
 * the charges comes after it, because that step reaches the gateway and its failure must not undo
 * the plan.
 */
import type { Fila } from '@/lib/api/filas';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { diaEnPalabras } from '@/lib/utils/fechas/fechaEnPalabras';
import { cancelarLosDeQuienSeVa } from '../_comun/cobros/consultarCobros';
import { comprobarConfirmacion } from '../_comun/confirmaciones';
import { mandarCorreo } from '../_comun/correo';
import { cuerpoDe } from '../_comun/cuerpoDe';
import { entorno } from '../_comun/entorno';
import { quienLlama } from '../_comun/persona';
import { json, rehusar } from '../_comun/respuesta';

type Pendiente = Pick<Fila<'dtes'>, 'document_type' | 'control_number'>;

/**
 * Names the first document and counts the rest, so three pending ones read as the first "y 2 más".
 * The list must not be empty, which the caller checks.
 */
function faltaTransmitir([primero, ...otros]: Pendiente[]): string {
  const { document_type, control_number } = primero!;
  const cual =
    `${fichaDte(document_type)?.nombres.corto ?? 'Un documento'} ${control_number ?? ''}`.trim();
  const mas = otros.length ? ` y ${otros.length} más` : '';
  return `Sin transmitir a Hacienda: ${cual}${mas}. La ley obliga a enviarlos: búscalos en Mis facturas y vuelve a intentarlo.`;
}

/** Schedules the deletion of the caller's account. The session stays: until then it can be undone. */
export default async function eliminarMiCuenta(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const { codigo } = await cuerpoDe(request);
  const respuesta = await entorno().transaccion(async (tx) => {
    const documentos = await tx.consulta<Pendiente>(
      `select d.document_type, d.control_number
         from public.companies c, privado.sin_transmitir(c.id) d where c.owner_id = $1`,
      [quien.id],
    );
    // Comes before the code is checked, so a caller with pending documents is sent to transmit
    // them whatever code was given.
    if (documentos.length) return rehusar(faltaTransmitir(documentos));
    const error = await comprobarConfirmacion(quien, 'eliminar_cuenta', codigo, tx);
    if (error) return rehusar(error);
    // A repeated request keeps the first date: the update sets the column to its own value,
    // because "do nothing" would return no row and leave plan undefined. The left join gives a row
    // to a person without a business too, with a null company.
    const [plan] = await tx.consulta<{ se_borra_el: string }>(
      `insert into privado.eliminaciones as e (user_id, company_id, se_borra_el)
       select u.id, c.id, privado.cuando_se_borra(c.id, now())
         from auth.users u left join public.companies c on c.owner_id = u.id where u.id = $1
       on conflict (user_id) do update set se_borra_el = e.se_borra_el returning se_borra_el`,
      [quien.id],
    );
    const seBorraEl = new Date(plan!.se_borra_el).toISOString();
    await mandarCorreo(
      {
        para: quien.email!,
        asunto: 'Tu cuenta de Quintavela se va a eliminar',
        texto: `Tu cuenta se elimina el ${diaEnPalabras(diaSV(seBorraEl))}.\n\nSi cambias de opinión, entra con este correo antes de ese día y toca «Conservar mi cuenta».`,
      },
      tx,
    );
    return json({ ok: true, seBorraEl });
  });
  // The deletion stands by now: a link that the gateway doesn't let go of is tried again by the clock.
  await cancelarLosDeQuienSeVa(quien.id).catch(console.error);
  // The answer was settled in the transaction. An error from the cancelling is only logged and
  // doesn't change it.
  return respuesta;
}

import { diaSV } from '@/lib/utils/fechas/diaSV';
import { diaEnPalabras } from '@/lib/utils/fechas/fechaEnPalabras';
import { comprobarConfirmacion } from '../_comun/confirmaciones';
import { mandarCorreo } from '../_comun/correo';
import { cuerpoDe } from '../_comun/cuerpoDe';
import { entorno } from '../_comun/entorno';
import { quienLlama } from '../_comun/persona';
import { json, rehusar } from '../_comun/respuesta';

/**
 * Signed documents that the authority has yet to receive; the law wants them delivered. Those of the
 * tests are never sent once the business has left them, and must not hold its owner back.
 */
const POR_TRANSMITIR = `
  select count(*) as cuantos from public.dtes d join public.companies c on c.id = d.company_id
   where c.owner_id = $1 and d.signature is not null and d.status in ('draft', 'transitorio')
     and (d.environment = '00' and c.mh_environment = '01') is not true`;

function faltanDocumentos(cuantos: number): string {
  const cuales = cuantos === 1 ? 'un documento' : `${cuantos} documentos`;
  return `Tienes ${cuales} sin transmitir a Hacienda. Espera a que se ${cuantos === 1 ? 'envíe' : 'envíen'} y vuelve a intentarlo.`;
}

/** Schedules the deletion of the caller's account. The session stays: until then it can be undone. */
export default async function eliminarMiCuenta(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const { codigo } = await cuerpoDe(request);
  return entorno().transaccion(async (tx) => {
    const [documentos] = await tx.consulta<{ cuantos: number }>(POR_TRANSMITIR, [quien.id]);
    if (documentos?.cuantos) return rehusar(faltanDocumentos(documentos.cuantos));
    const error = await comprobarConfirmacion(quien, 'eliminar_cuenta', codigo, tx);
    if (error) return rehusar(error);
    const [plan] = await tx.consulta<{ se_borra_el: string }>(
      `insert into privado.eliminaciones as e (user_id, company_id, se_borra_el)
       values ($1, (select id from public.companies where owner_id = $1), now() + interval '30 days')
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
}

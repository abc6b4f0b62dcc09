import { cuerpoDe } from '../_comun/cuerpoDe';
import { correoDe } from '../_comun/destinos';
import { entorno } from '../_comun/entorno';
import { quienLlama } from '../_comun/persona';
import { json } from '../_comun/respuesta';

/** Completes the caller's own team entry with the address they proved at sign-in. */
export default async function saveEmployeeEmail(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const correo = correoDe((await cuerpoDe(request)).email);
  if (correo && correo === quien.email) {
    await entorno().consulta(
      `update public.company_users m set email = $2
        where user_id = $1 and email is null and not exists (
          select from public.company_users otra
           where otra.company_id = m.company_id and otra.is_active and otra.email = $2)`,
      [quien.id, correo],
    );
  }
  return json({ ok: true });
}

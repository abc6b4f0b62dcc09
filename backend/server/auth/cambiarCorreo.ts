/*
 * Moves an account to another mail address in two steps. pedirCambioDeCorreo sends a code to each
 * address, both filed under the user's id in auth.codigos, and confirmarCorreo is then called once
 * per code. The first code only sets pasado_en on its row; for 15 minutes that mark lets the
 * second call find the other row. The second code changes the user and brings new tokens, all in
 * one transaction.
 */
import { mandarCorreo } from '@/backend/functions/_comun/correo';
import { correoDe } from '@/backend/functions/_comun/destinos';
import { cabe } from '@/backend/functions/_comun/limites';
import type { Contexto } from '../contexto';
import { acierta, gastar, mandarCodigos } from './codigos';
import { codigoRehusado, demasiadosEnvios, Negado } from './negado';
import { cuenta, entregarFichas, type Origen, type Usuario } from './sesiones';

const yaTomado = () =>
  new Negado(422, 'email_exists', 'Ese correo ya tiene una cuenta en Quintavela.');

/** Sends one code to the present address and one to the new one; nothing changes yet. */
export async function pedirCambioDeCorreo(
  contexto: Contexto,
  usuario: Usuario,
  sesion: string,
  pedido: unknown,
  { ip }: Origen,
) {
  const nuevo = correoDe(pedido);
  if (!nuevo) throw new Negado(400, 'validation_failed', 'Eso no parece un correo.');
  if (!usuario.email || nuevo === usuario.email) {
    throw new Negado(422, 'validation_failed', 'Ese ya es tu correo.');
  }
  const { base } = contexto;
  // The refusal below tells who has an account: nobody may ask for one address after another.
  if (!(await cabe(base, [`cambio:${usuario.id}`, 10, '1 hour']))) throw demasiadosEnvios();
  // An early refusal that spares two mails. The address can still be taken before the codes come
  // back, so the update in confirmarCorreo checks again.
  if ((await base.consulta('select from auth.users where email = $1', [nuevo])).length) {
    throw yaTomado();
  }
  await mandarCodigos(
    contexto,
    [
      { tipo: 'cambio_actual', clave: usuario.id, correo: usuario.email, sesion },
      { tipo: 'cambio_nuevo', clave: usuario.id, correo: nuevo, sesion },
    ],
    ip,
  );
  return { ...cuenta(usuario), new_email: nuevo };
}

/**
 * Carries no tokens, since the first code changes nothing about the account or its session.
 */
const UNO_DE_DOS = { code: '200', msg: 'Código aceptado. Falta el del correo nuevo.' };

/**
 * Checks one of the two codes. The present address comes first and authorises the change; the code
 * of the new one completes it within the session that asked, which stays open.
 */
export async function confirmarCorreo(
  contexto: Contexto,
  { email, token }: Record<string, unknown>,
  { ip }: Origen,
) {
  const correo = correoDe(email);
  const codigo = String(token ?? '');
  const { base } = contexto;
  // A code for the new address that comes first finds no row and ends in the refusal at the
  // bottom. Several accounts may be asking for the same address, hence a list.
  const pendientes = await base.consulta<{ id: string; tipo: 'cambio_actual' | 'cambio_nuevo' }>(
    `select c.clave as id, c.tipo from auth.codigos c
      where c.correo = $1 and (c.tipo = 'cambio_actual' or c.tipo = 'cambio_nuevo' and exists (
        select from auth.codigos a where a.tipo = 'cambio_actual' and a.clave = c.clave
           and a.pasado_en > now() - interval '15 minutes'))`,
    [correo],
  );
  for (const { id, tipo } of pendientes) {
    const acertado = await acierta(contexto, tipo, id, codigo, ip);
    if (!acertado) continue;
    if (tipo === 'cambio_actual') {
      // The coalesce keeps the first time: a code accepted at 10:00 and repeated at 10:10 still
      // lapses at 10:15. Matching huella marks the very code that was checked, not one that
      // replaced it.
      await base.consulta(
        `update auth.codigos set pasado_en = coalesce(pasado_en, now())
          where tipo = $1 and clave = $2 and huella = $3`,
        [tipo, id, acertado.huella],
      );
      return UNO_DE_DOS;
    }
    return base.transaccion(async (tx) => {
      if (!(await gastar(tx, acertado))) throw codigoRehusado();
      // Read before the update, because the notice goes to the address being left.
      const [antes] = await tx.consulta<{ email: string }>(
        'select email from auth.users where id = $1',
        [id],
      );
      const [fila] = await tx.consulta<{ usuario: Usuario }>(
        `update auth.users u set email = $2, email_confirmed_at = now(), updated_at = now()
          where id = $1 and not exists (select from auth.users where email = $2)
          returning to_jsonb(u) as usuario`,
        [id, acertado.correo],
      );
      // No row means the address was taken meanwhile. Throwing rolls the transaction back, the
      // spending of the code included.
      if (!fila) throw yaTomado();
      await tx.consulta(`delete from auth.codigos where clave = $1`, [id]);
      await mandarCorreo(
        {
          para: antes!.email,
          asunto: 'Tu correo de Quintavela cambió',
          texto: `Desde ahora tu cuenta se abre con ${acertado.correo}, y los códigos llegan ahí.\n\nSi no fuiste tú, escríbenos cuanto antes a ${contexto.ajustes.correoDeSoporte}.`,
        },
        tx,
      );
      // The session stored with the code is the one that asked for the change.
      return entregarFichas(contexto, tx, fila.usuario, acertado.session_id!);
    });
  }
  throw codigoRehusado();
}

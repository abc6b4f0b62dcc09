import { correoDe, numeroDe } from '@/backend/functions/_comun/destinos';
import type { Consultable } from '../base';
import type { Contexto } from '../contexto';
import { acierta, gastar, mandarCodigos, perdonarEnvios } from './codigos';
import { codigoRehusado, Negado } from './negado';
import { abrirSesion, type Origen, type Usuario } from './sesiones';

const correoMalo = () =>
  new Negado(400, 'validation_failed', 'Unable to validate email address: invalid format');
const numeroMalo = () =>
  new Negado(400, 'validation_failed', 'Invalid phone number format (E.164 required)');

/** Asks for a sign-in code. The account of a new address begins when its code comes back right. */
export async function pedirCodigo(
  contexto: Contexto,
  { email, phone }: Record<string, unknown>,
  { ip }: Origen,
) {
  if (phone === undefined || phone === '') {
    const correo = correoDe(email);
    if (!correo) throw correoMalo();
    return mandarCodigos(contexto, [{ tipo: 'email', clave: correo, correo }], ip);
  }
  const numero = numeroDe(phone);
  if (!numero) throw numeroMalo();
  const [destino] = await contexto.base.consulta<{ correo: string | null }>(
    'select privado.destino_del_codigo($1) as correo',
    [numero],
  );
  if (!destino?.correo) {
    throw new Negado(422, 'email_missing', 'Escribe tu correo para recibir el código.');
  }
  return mandarCodigos(contexto, [{ tipo: 'sms', clave: numero, correo: destino.correo }], ip);
}

/** The account of an address that was just proven. */
async function cuentaDe(tx: Consultable, correo: string, numero: string | null): Promise<Usuario> {
  const [fila] = await tx.consulta<{ usuario: Usuario }>(
    `insert into auth.users as u (email, email_confirmed_at, last_sign_in_at)
     values ($1, now(), now())
     on conflict (email) do update set last_sign_in_at = now(), updated_at = now()
     returning to_jsonb(u) as usuario`,
    [correo],
  );
  if (!numero) return fila!.usuario;
  const [conNumero] = await tx.consulta<{ usuario: Usuario }>(
    `update auth.users u set phone = $2, phone_confirmed_at = now()
      where id = $1 and not exists (select from auth.users where phone = $2 and id <> $1)
      returning to_jsonb(u) as usuario`,
    [fila!.usuario.id, numero.slice(1)],
  );
  return (conNumero ?? fila!).usuario;
}

/** Opens the account of the address that received the code, whatever the code was asked for. */
export async function entrarConCodigo(
  contexto: Contexto,
  { type, email, phone, token }: Record<string, unknown>,
  origen: Origen,
) {
  const porNumero = type === 'sms';
  const clave = porNumero ? numeroDe(phone) : correoDe(email);
  if (!clave) throw porNumero ? numeroMalo() : correoMalo();
  const acertado = await acierta(
    contexto,
    porNumero ? 'sms' : 'email',
    clave,
    String(token ?? ''),
    origen.ip,
  );
  if (!acertado) throw codigoRehusado();
  return contexto.base.transaccion(async (tx) => {
    if (!(await gastar(tx, acertado))) throw codigoRehusado();
    await perdonarEnvios(tx, acertado.correo, origen.ip);
    const usuario = await cuentaDe(tx, acertado.correo, porNumero ? clave : null);
    return abrirSesion(contexto, tx, usuario, origen);
  });
}

/*
 * Tells the sign-in screen whether a phone number is known and hints at the email address tied to
 * it. The limit per address is counted first, before the body is read, and going over it answers
 * 429. One query then gathers the email, the confirmed account and the active team membership.
 */
import { cuerpoDe } from '../_comun/cuerpoDe';
import { numeroDe } from '../_comun/destinos';
import { entorno } from '../_comun/entorno';
import { cabe } from '../_comun/limites';
import { ponerNumeroEnLaCuenta } from '../_comun/ponerNumeroEnLaCuenta';
import { json } from '../_comun/respuesta';

/** "c•••@e•••.sv": enough to recognise one's own address, too little to learn somebody's. */
function pistaDe(correo: string): string {
  const [nombre = '', dominio = ''] = correo.split('@');
  return `${nombre[0]}•••@${dominio[0]}•••${dominio.slice(dominio.lastIndexOf('.'))}`;
}

/** Whether a number belongs to somebody, and where its code would go. Asked before signing in. */
export default async function checkPhoneRegistered(request: Request): Promise<Response> {
  const { consulta } = entorno();
  const ip = request.headers.get('x-forwarded-for')?.split(',')[0]?.trim() ?? '';
  if (!(await cabe(entorno(), [`numeros:${ip}`, 30, '1 hour']))) {
    return json({ error: 'Demasiadas consultas. Espera unos minutos.' }, 429);
  }
  const numero = numeroDe((await cuerpoDe(request)).phone);
  const [visto] = await consulta<{ correo: string | null; cuenta: boolean; equipo: boolean }>(
    `select privado.correo_del_numero($1) as correo,
            exists (select from auth.users where phone = ltrim($1, '+') and phone_confirmed_at is not null) as cuenta,
            exists (select from public.company_users where phone = $1 and is_active) as equipo`,
    [numero],
  );
  // A select without a from clause returns exactly one row, even for an unknown number, so visto
  // is there.
  const { correo, cuenta, equipo } = visto!;
  if (correo) await ponerNumeroEnLaCuenta(numero);
  return json({
    registered: cuenta || equipo,
    hasEmail: correo !== null,
    isEmployee: equipo,
    correoPista: correo && pistaDe(correo),
  });
}

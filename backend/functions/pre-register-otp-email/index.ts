import { cuerpoDe } from '../_comun/cuerpoDe';
import { correoDe, numeroDe } from '../_comun/destinos';
import { entorno } from '../_comun/entorno';
import { cabe } from '../_comun/limites';
import { ponerNumeroEnLaCuenta } from '../_comun/ponerNumeroEnLaCuenta';
import { json } from '../_comun/respuesta';

/** Keeps, for a quarter of an hour, where the code of a number without a held address shall go. */
export default async function preRegisterOtpEmail(request: Request): Promise<Response> {
  const { phone, email } = await cuerpoDe(request);
  const [numero, correo] = [numeroDe(phone), correoDe(email)];
  if (numero && correo) {
    await entorno().consulta(
      `insert into privado.otp_destinos (phone, email)
       select $1, $2 where privado.correo_del_numero($1) is null
       on conflict (phone) do update set email = excluded.email, creado = now()`,
      [numero, correo],
    );
    // It may create an account, and anybody may ask.
    if (await cabe(entorno(), [`altas:${request.headers.get('x-forwarded-for')}`, 30, '1 hour']))
      await ponerNumeroEnLaCuenta(numero);
  }
  // Always the same answer: it must not tell whether an address is held.
  return json({ ok: true });
}

import { cuerpoDe } from '../_comun/cuerpoDe';
import { numeroDe } from '../_comun/destinos';
import { entorno } from '../_comun/entorno';
import { json } from '../_comun/respuesta';

/** Notes which phone is about to ask for a code. Browsers send none, so nothing depends on it. */
export default async function reserveOtpNonce(request: Request): Promise<Response> {
  const { phone, nonce_hash } = await cuerpoDe(request);
  const numero = numeroDe(phone);
  if (numero && typeof nonce_hash === 'string' && /^[0-9a-f]{64}$/.test(nonce_hash)) {
    await entorno().consulta(
      `insert into privado.otp_destinos (phone, nonce_hash) values ($1, $2)
       on conflict (phone) do update set nonce_hash = excluded.nonce_hash`,
      [numero, nonce_hash],
    );
  }
  return json({ ok: true });
}

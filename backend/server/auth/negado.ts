/** A refusal as the client library reads it. The app sorts them by words in the message. */
export class Negado extends Error {
  constructor(
    readonly estado: 400 | 403 | 422 | 429 | 507,
    readonly codigo: string,
    mensaje: string,
  ) {
    super(mensaje);
  }
}

export const codigoRehusado = () =>
  new Negado(403, 'otp_expired', 'Token has expired or is invalid');

export const demasiadosEnvios = () =>
  new Negado(429, 'over_email_send_rate_limit', 'Email rate limit exceeded');

/** Signs the app out wherever it arrives: only for a session that is closed. */
export const sesionPerdida = () =>
  new Negado(403, 'session_not_found', 'Session from session_id claim in JWT does not exist');

/** The account itself is gone. */
export const cuentaPerdida = () =>
  new Negado(403, 'user_not_found', 'User from sub claim in JWT does not exist');

import { createHmac } from 'node:crypto';
import { CARTAS_DE_CODIGO, type TipoDeCodigo } from '../_comun/cartasDeCodigo';
import { mismaHuella } from '../_comun/codigos';
import { mandarCorreo } from '../_comun/correo';
import { entorno } from '../_comun/entorno';
import { json } from '../_comun/respuesta';

/** What a hosted project's sign-in sends in place of a message or a mail of its own. */
interface Gancho {
  user: { email?: string; new_email?: string };
  sms?: { otp: string };
  email_data?: { email_action_type: string; token: string; token_new?: string };
}

const MARGEN_S = 300;

/** Standard Webhooks: id, time and body, signed with the shared secret. */
function esDelProyecto({ headers }: Request, cuerpo: string): boolean {
  const secreto = entorno().ajustes.secretoDelGancho?.replace('v1,whsec_', '');
  const instante = headers.get('webhook-timestamp');
  if (!secreto || !(Math.abs(Date.now() / 1000 - Number(instante)) < MARGEN_S)) return false;
  const firma = createHmac('sha256', Buffer.from(secreto, 'base64'))
    .update(`${headers.get('webhook-id')}.${instante}.${cuerpo}`)
    .digest('base64');
  const dadas = headers.get('webhook-signature')?.split(/,? /) ?? [];
  return dadas.some((dada) => mismaHuella(dada, `v1,${firma}`));
}

type Codigo = [tipo: TipoDeCodigo, para: string | undefined, codigo: string | undefined];

/** A number's code opens the account that holds the number, so it goes to that account's address. */
function codigosDe({ user, sms, email_data }: Gancho): Codigo[] {
  if (sms) return [['sms', user.email, sms.otp]];
  switch (email_data?.email_action_type) {
    case 'signup':
    case 'magiclink':
    case 'email':
      return [['email', user.email, email_data.token]];
    case 'email_change':
      return [
        ['cambio_actual', user.email, email_data.token],
        ['cambio_nuevo', user.new_email, email_data.token_new],
      ];
    default:
      return [];
  }
}

/** The sign-in reads a refusal from the body of a 200, and passes its status and words on. */
const negar = (message: string) => json({ error: { http_code: 422, message } });

/** Mails the codes of a hosted project's sign-in, in the words and by the rule of the local one. */
export default async function mandarCodigo(request: Request): Promise<Response> {
  const cuerpo = await request.text();
  if (!esDelProyecto(request, cuerpo))
    return json({ error: 'Esto sólo lo pide el servidor.' }, 401);
  const codigos = codigosDe(JSON.parse(cuerpo));
  if (!codigos.length) return negar('A Quintavela se entra sólo con un código.');
  if (codigos.some(([, para, codigo]) => !para || !codigo))
    return negar('Escribe tu correo para recibir el código.');
  await entorno().transaccion(async (tx) => {
    for (const [tipo, para, codigo] of codigos) {
      const { asunto, texto } = CARTAS_DE_CODIGO[tipo];
      await mandarCorreo({ para: para!, asunto, texto: texto(codigo!) }, tx);
    }
  });
  return json({});
}

/*
 * Maps each kind of code to the subject and body of its mail, the body being a function that sets
 * the code and its lifetime into Spanish text. The record is keyed by the whole union, so a kind
 * added there without a text fails to compile.
 */
import { MINUTOS_DE_CODIGO } from './codigos';

export type TipoDeCodigo = 'email' | 'sms' | 'cambio_actual' | 'cambio_nuevo';

/** The mails that carry a code of the sign-in. */
export const CARTAS_DE_CODIGO: Record<
  TipoDeCodigo,
  { asunto: string; texto: (codigo: string) => string }
> = {
  email: {
    asunto: 'Tu código para entrar a Quintavela',
    texto: (codigo) =>
      `Tu código es ${codigo}. Vence en ${MINUTOS_DE_CODIGO} minutos y sirve una sola vez.\n\nSi no lo pediste, ignora este correo: sin el código nadie entra. No se lo des a nadie.`,
  },
  sms: {
    asunto: 'Tu código para entrar a Quintavela',
    // Goes by mail too: the reader may not know that somebody typed the phone number joined to
    // this address, so the text says so.
    texto: (codigo) =>
      `Tu código es ${codigo}. Vence en ${MINUTOS_DE_CODIGO} minutos y sirve una sola vez.\n\nAlguien quiso entrar con el número de teléfono que está unido a este correo. Si no fuiste tú, ignora este mensaje y no le des el código a nadie.`,
  },
  cambio_actual: {
    asunto: 'Autoriza el cambio de tu correo en Quintavela',
    texto: (codigo) =>
      `Tu código es ${codigo}. Vence en ${MINUTOS_DE_CODIGO} minutos.\n\nCon él autorizas que tu cuenta use otro correo. Si no lo pediste, no lo uses: el cambio no ocurre.`,
  },
  cambio_nuevo: {
    asunto: 'Confirma tu nuevo correo en Quintavela',
    texto: (codigo) =>
      `Tu código es ${codigo}. Vence en ${MINUTOS_DE_CODIGO} minutos.\n\nCon él confirmas que este correo es tuyo. Si no lo pediste, ignora este mensaje.`,
  },
};

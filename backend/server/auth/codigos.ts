import {
  codigoNuevo,
  huellaDeCodigo,
  INTENTOS_POR_CODIGO,
  MINUTOS_DE_CODIGO,
  mismaHuella,
} from '@/backend/functions/_comun/codigos';
import { mandarCorreo } from '@/backend/functions/_comun/correo';
import type { Consultable } from '../base';
import type { Contexto } from '../contexto';
import { demasiadosEnvios } from './negado';

type TipoDeCodigo = 'email' | 'sms' | 'cambio_actual' | 'cambio_nuevo';

interface CodigoPorMandar {
  tipo: TipoDeCodigo;
  /** What the code is asked for: an address, a number, or the account that changes its address. */
  clave: string;
  /** Address that receives it. */
  correo: string;
  sesion?: string;
}

interface CodigoAcertado {
  tipo: TipoDeCodigo;
  clave: string;
  /** Address that received it, and so is proven. */
  correo: string;
  session_id: string | null;
  huella: string;
}

const motivoDe = (tipo: TipoDeCodigo, clave: string) => `${tipo}:${clave}`;

const CARTAS: Record<TipoDeCodigo, { asunto: string; texto: (codigo: string) => string }> = {
  email: {
    asunto: 'Tu código para entrar a Quintavela',
    texto: (codigo) =>
      `Tu código es ${codigo}. Vence en ${MINUTOS_DE_CODIGO} minutos y sirve una sola vez.\n\nSi no lo pediste, ignora este correo: sin el código nadie entra. No se lo des a nadie.`,
  },
  sms: {
    asunto: 'Tu código para entrar a Quintavela',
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

/** Each address receives five codes in a quarter of an hour; signing in starts the count anew. */
const claveDeEnvios = (correo: string) => `codigo:${correo}`;

export async function perdonarEnvios(tx: Consultable, correo: string) {
  await tx.consulta('delete from privado.intentos where clave = $1', [claveDeEnvios(correo)]);
}

/** Replaces the living code of the same kind and key, and mails the new one. */
export async function mandarCodigos({ base, ajustes }: Contexto, codigos: CodigoPorMandar[]) {
  for (const { correo } of codigos) {
    const [{ cabe } = { cabe: false }] = await base.consulta<{ cabe: boolean }>(
      `select privado.dentro_del_limite($1, 5, '15 minutes') as cabe`,
      [claveDeEnvios(correo)],
    );
    if (!cabe) throw demasiadosEnvios();
  }
  await base.transaccion(async (tx) => {
    for (const { tipo, clave, correo, sesion } of codigos) {
      const codigo = codigoNuevo();
      await tx.consulta(
        `insert into auth.codigos (tipo, clave, correo, session_id, huella, vence)
         values ($1, $2, $3, $4, $5, now() + make_interval(mins => $6))
         on conflict (tipo, clave) do update set correo = excluded.correo, huella = excluded.huella,
           session_id = excluded.session_id, vence = excluded.vence, intentos = 0, pasado_en = null`,
        [
          tipo,
          clave,
          correo,
          sesion ?? null,
          huellaDeCodigo(ajustes, motivoDe(tipo, clave), codigo),
          MINUTOS_DE_CODIGO,
        ],
      );
      const { asunto, texto } = CARTAS[tipo];
      await mandarCorreo({ para: correo, asunto, texto: texto(codigo) }, tx);
      if (ajustes.codigosEnConsola) console.log(`Código para ${correo}: ${codigo}`);
    }
  });
}

/**
 * Whether this is the living code. Every try counts before it is compared, outside of any
 * transaction, so that neither a failure nor many tries at once give more than five.
 */
export async function acierta(
  { base, ajustes }: Contexto,
  tipo: TipoDeCodigo,
  clave: string,
  codigo: string,
): Promise<CodigoAcertado | null> {
  const [vivo] = await base.consulta<CodigoAcertado>(
    `update auth.codigos set intentos = intentos + 1
      where tipo = $1 and clave = $2 and intentos < $3
        and greatest(vence, pasado_en + interval '15 minutes') > now()
      returning tipo, clave, correo, session_id, huella`,
    [tipo, clave, INTENTOS_POR_CODIGO],
  );
  const huella = huellaDeCodigo(ajustes, motivoDe(tipo, clave), codigo);
  return vivo && mismaHuella(vivo.huella, huella) ? vivo : null;
}

/** Uses a code up; false when somebody else was faster. */
export async function gastar(tx: Consultable, codigo: CodigoAcertado): Promise<boolean> {
  const gastados = await tx.consulta(
    'delete from auth.codigos where tipo = $1 and clave = $2 and huella = $3 returning tipo',
    [codigo.tipo, codigo.clave, codigo.huella],
  );
  return gastados.length === 1;
}

import { CARTAS_DE_CODIGO, type TipoDeCodigo } from '@/backend/functions/_comun/cartasDeCodigo';
import {
  codigoNuevo,
  FALLOS_AL_DIA,
  huellaDeCodigo,
  INTENTOS_POR_CODIGO,
  MINUTOS_DE_CODIGO,
  mismaHuella,
} from '@/backend/functions/_comun/codigos';
import { mandarCorreo } from '@/backend/functions/_comun/correo';
import { cabe, descontar, type Limite } from '@/backend/functions/_comun/limites';
import type { Consultable } from '../base';
import type { Contexto } from '../contexto';
import { redDe } from '../direccionDe';
import { demasiadosEnvios } from './negado';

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

/**
 * A limit that all callers of an account share, so that many addresses get no further than a few. It
 * leaves out those from which the account is signed in: strangers can't close the shop's own door.
 */
async function entreTodos(en: Consultable, correo: string, ip: string, limite: Limite) {
  const [conocida] = await en.consulta(
    `select from auth.sessions s join auth.users u on u.id = s.user_id
      where u.email = $1 and host(s.ip) = $2 limit 1`,
    [correo, ip],
  );
  return conocida ? [] : [limite];
}

/** A caller gets five codes for an address in a quarter of an hour; signing in starts the count anew. */
const claveDeEnvios = (correo: string, ip: string) => `codigo:${correo}:${redDe(ip)}`;

export async function perdonarEnvios(tx: Consultable, correo: string, ip: string) {
  const claves = [claveDeEnvios(correo, ip), `codigo:${correo}`];
  await tx.consulta('delete from privado.intentos where clave = any ($1)', [claves]);
}

/** Replaces the caller's living code of the same kind and key, and mails the new one. */
export async function mandarCodigos(
  { base, ajustes }: Contexto,
  codigos: CodigoPorMandar[],
  ip: string,
) {
  for (const { correo } of codigos) {
    const limites: Limite[] = [
      [claveDeEnvios(correo, ip), 5, '15 minutes'],
      [`codigos-de:${redDe(ip)}`, 120, '1 hour'],
      ...(await entreTodos(base, correo, ip, [`codigo:${correo}`, 25, '15 minutes'])),
    ];
    if (!(await cabe(base, ...limites))) throw demasiadosEnvios();
  }
  await base.transaccion(async (tx) => {
    await tx.consulta(`delete from auth.codigos where vence < now() - interval '1 hour'`);
    for (const { tipo, clave, correo, sesion } of codigos) {
      const codigo = codigoNuevo();
      await tx.consulta(
        `insert into auth.codigos (tipo, clave, correo, session_id, huella, vence, origen)
         values ($1, $2, $3, $4, $5, now() + make_interval(mins => $6), $7)
         on conflict (tipo, clave, origen) do update set correo = excluded.correo, huella = excluded.huella,
           session_id = excluded.session_id, vence = excluded.vence, pasado_en = null`,
        [
          tipo,
          clave,
          correo,
          sesion ?? null,
          huellaDeCodigo(ajustes, motivoDe(tipo, clave), codigo),
          MINUTOS_DE_CODIGO,
          // Only the account's own session asks for a change of address.
          sesion ? '' : redDe(ip),
        ],
      );
      const { asunto, texto } = CARTAS_DE_CODIGO[tipo];
      await mandarCorreo({ para: correo, asunto, texto: texto(codigo) }, tx);
      if (ajustes.codigosEnConsola) console.log(`Código para ${correo}: ${codigo}`);
    }
  });
}

/**
 * Whether this is a living code: the caller's own, or the newest, since a phone may change its network
 * in between. Every try counts before it is compared, outside of any transaction, so that neither a
 * failure nor many tries at once give more. It counts against its caller first.
 */
export async function acierta(
  { base, ajustes }: Contexto,
  tipo: TipoDeCodigo,
  clave: string,
  codigo: string,
  ip: string,
): Promise<CodigoAcertado | null> {
  const red = redDe(ip);
  const vivos = await base.consulta<CodigoAcertado>(
    `select tipo, clave, correo, session_id, huella from auth.codigos
      where tipo = $1 and clave = $2 and greatest(vence, pasado_en + interval '15 minutes') > now()
      order by origen = $3 desc, vence desc limit 2`,
    [tipo, clave, red],
  );
  if (!vivos[0]) return null;
  const { correo } = vivos[0];
  const delCodigo: Limite = [`prueba:${vivos[0].huella}:${red}`, INTENTOS_POR_CODIGO, '1 hour'];
  if (!(await cabe(base, delCodigo))) return null;
  const delDia: Limite[] = [
    [`fallos:${correo}:${red}`, FALLOS_AL_DIA, '1 day'],
    [`fallos-de:${red}`, 200, '1 day'],
    ...(await entreTodos(base, correo, ip, [`fallos:${correo}`, 4 * FALLOS_AL_DIA, '1 day'])),
  ];
  if (!(await cabe(base, ...delDia))) throw demasiadosEnvios();
  const huella = huellaDeCodigo(ajustes, motivoDe(tipo, clave), codigo);
  // A number's codes may have gone to different addresses: only the one that was counted opens.
  const acertado = vivos.find((vivo) => vivo.correo === correo && mismaHuella(vivo.huella, huella));
  if (acertado) await descontar(base, delCodigo, ...delDia);
  return acertado ?? null;
}

/** Uses a code up, and the others of its kind with it; false when somebody else was faster. */
export async function gastar(tx: Consultable, codigo: CodigoAcertado): Promise<boolean> {
  const gastados = await tx.consulta<{ huella: string }>(
    'delete from auth.codigos where tipo = $1 and clave = $2 returning huella',
    [codigo.tipo, codigo.clave],
  );
  return gastados.some(({ huella }) => huella === codigo.huella);
}

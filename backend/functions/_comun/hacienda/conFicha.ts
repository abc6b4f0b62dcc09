import type { Ambiente } from '@/lib/fiscal/ambientes';
import type { RespuestaDelMH } from '@/lib/fiscal/documentos/respuestaDelMH';
import { cifrar, descifrar } from '../cifrar';
import { entorno } from '../entorno';
import { porTurnos } from '../porTurnos';
import { type Contestacion, entrarEnHacienda } from './servicio';

/** The authority blocks a user at the third refusal in a row; we stop one before. */
const RECHAZOS_PERMITIDOS = 2;
/** The authority's tokens last a day. */
const HORAS_DE_FICHA = 20;

export type SinFicha = 'sin_configurar' | 'credenciales' | 'agotado' | 'mh_indisponible';

export const POR_QUE_SIN_FICHA: Record<SinFicha, string> = {
  sin_configurar:
    'Tu negocio todavía no tiene sus credenciales de Hacienda. Conéctalas en Ajustes.',
  credenciales:
    'Hacienda no aceptó tu usuario o tu contraseña de la API. Revísalos en Ajustes → Credenciales del MH.',
  agotado:
    'Hacienda ya rechazó dos veces tu contraseña de la API, y a la tercera bloquea tu usuario. Escríbela de nuevo en Ajustes → Credenciales del MH.',
  mh_indisponible: 'El sistema de Hacienda no está respondiendo.',
};

interface Credenciales {
  usuario: string;
  clave: string;
  ficha: string | null;
  rechazos: number;
}

async function leer(companyId: string): Promise<Credenciales | undefined> {
  const [fila] = await entorno().consulta<Credenciales>(
    `select usuario, clave_cifrada as clave, rechazos,
            case when ficha_vence > now() then ficha_cifrada end as ficha
       from privado.credenciales_mh where company_id = $1`,
    [companyId],
  );
  return fila;
}

type Ficha = { ficha: string } | { falta: SinFicha };

/** Logs in with the stored password, and remembers the token or the refusal. */
async function entrar(
  companyId: string,
  ambiente: Ambiente,
  { usuario, clave }: Credenciales,
): Promise<Ficha> {
  const { consulta, ajustes } = entorno();
  const entrada = await entrarEnHacienda(ambiente, usuario, descifrar(ajustes, clave));
  if (!entrada) return { falta: 'mh_indisponible' };
  if (entrada === 'sinPermiso') {
    // A password that was saved meanwhile starts anew.
    await consulta(
      `update privado.credenciales_mh set rechazos = rechazos + 1, ficha_cifrada = null
        where company_id = $1 and clave_cifrada = $2`,
      [companyId, clave],
    );
    return { falta: 'credenciales' };
  }
  await consulta(
    `update privado.credenciales_mh set rechazos = 0, ficha_cifrada = $3,
        ficha_vence = now() + make_interval(hours => $4)
      where company_id = $1 and clave_cifrada = $2`,
    [companyId, clave, cifrar(ajustes, entrada.cuerpo), HORAS_DE_FICHA],
  );
  return { ficha: entrada.cuerpo };
}

/** The token at hand unless it was just refused; without one, what to log in with. */
async function fichaAMano(
  companyId: string,
  rechazada: string | null,
): Promise<Ficha | Credenciales> {
  const credenciales = await leer(companyId);
  if (!credenciales) return { falta: 'sin_configurar' };
  const ficha = credenciales.ficha && descifrar(entorno().ajustes, credenciales.ficha);
  if (ficha && ficha !== rechazada) return { ficha };
  return credenciales.rechazos >= RECHAZOS_PERMITIDOS ? { falta: 'agotado' } : credenciales;
}

async function fichaDe(
  companyId: string,
  ambiente: Ambiente,
  rechazada: string | null,
): Promise<Ficha> {
  const aMano = await fichaAMano(companyId, rechazada);
  if (!('clave' in aMano)) return aMano;
  // One at a time: three phones with a wrong password would block the user at once.
  const conseguida = await porTurnos(`entrada:${companyId}`, async () => {
    const ahora = await fichaAMano(companyId, rechazada);
    return 'clave' in ahora ? entrar(companyId, ambiente, ahora) : ahora;
  });
  return conseguida ?? { falta: 'mh_indisponible' };
}

/** Asks the authority something in the company's name; a token that it no longer takes is renewed. */
export async function conFicha(
  companyId: string,
  ambiente: Ambiente,
  preguntar: (ficha: string) => Promise<Contestacion>,
): Promise<{ cuerpo: RespuestaDelMH } | { falta: SinFicha }> {
  let rechazada: string | null = null;
  for (let intento = 0; intento < 2; intento++) {
    const conseguida = await fichaDe(companyId, ambiente, rechazada);
    if ('falta' in conseguida) return conseguida;
    const contestacion = await preguntar(conseguida.ficha);
    if (!contestacion) return { falta: 'mh_indisponible' };
    if (contestacion !== 'sinPermiso') return contestacion;
    rechazada = conseguida.ficha;
  }
  return { falta: 'credenciales' };
}

import { describirAparato } from '../device/aparato';
import { hayRed } from '../device/red';
import { diceSesionCerrada, sesionDeLaCabecera } from '../sesion/protocolo';
import { armarAgenteDeLaApp, conInstalacion } from './agente';
import { fetchConLimite } from './fetchConLimite';
import { idDeInstalacion } from './instalacion';

const LIMITE_DE_ACCESO_MS = 15_000;

/** The agent text of this device, or null when it says nothing of itself. */
export function agenteDeEsteAparato(): string | null {
  try {
    const aparato = describirAparato();
    return aparato && armarAgenteDeLaApp(aparato);
  } catch {
    return null;
  }
}

const agente = agenteDeEsteAparato();
let agenteCompleto: Promise<string> | undefined;

type Escucha = (sesion: string | null) => void;
let escucha: Escucha | null = null;

/** Registers who is told that the session of a refused request was closed elsewhere. */
export const cuandoCierrenEstaSesion = (nueva: Escucha): void => {
  escucha = nueva;
};

/**
 * A token refresh answered by overload, a time limit or something that is not the auth service
 * says nothing about the session.
 */
export function renovacionSinVeredicto(
  direccion: string,
  estado: number,
  tipo: string | null | undefined,
): boolean {
  const consulta = direccion.split('/auth/v1/token?')[1]?.split('#')[0];
  if (!consulta?.split('&').includes('grant_type=refresh_token')) return false;
  if (estado >= 500 || estado === 429 || estado === 408) return true;
  if (estado >= 200 && estado < 300) return false;
  return !tipo?.toLowerCase().includes('application/json');
}

const urlDe = (recurso: RequestInfo | URL): string =>
  typeof recurso === 'string' ? recurso : 'href' in recurso ? recurso.href : (recurso.url ?? '');

function autorizacionDe(recurso: RequestInfo | URL, opciones: RequestInit): string | null {
  try {
    const propia = new Headers(opciones.headers).get('authorization');
    return propia ?? (recurso as Request).headers?.get('authorization') ?? null;
  } catch {
    return null;
  }
}

/**
 * The client of the tables repeats a read that did not arrive, for seven seconds. Where the device
 * itself knows that it has no network that only keeps the person waiting; the code ends it.
 */
async function sinRepetir(fallo: object): Promise<never> {
  if (!(await hayRed(true).catch(() => true))) Object.assign(fallo, { code: 'ABORT_ERR' });
  throw fallo;
}

async function avisarSiCerraron(
  respuesta: Response,
  direccion: string,
  autorizacion: string | null,
) {
  try {
    const cuerpo = await respuesta.clone().json();
    if (diceSesionCerrada(respuesta.status, direccion, cuerpo))
      escucha?.(sesionDeLaCabecera(autorizacion));
  } catch {
    // A body that is no JSON says nothing of the session.
  }
}

/**
 * The road of every request of the backend client: names the device, bounds sign-in requests,
 * keeps the stored session through refreshes without a verdict, and tells of a closed session.
 */
export async function fetchQueEscucha(
  recurso: RequestInfo | URL,
  opciones: RequestInit = {},
): Promise<Response> {
  let con = opciones;
  if (agente) {
    agenteCompleto ??= idDeInstalacion().then((id) => conInstalacion(agente, id));
    const headers = new Headers(opciones.headers ?? (recurso as Request).headers);
    headers.set('User-Agent', await agenteCompleto);
    con = { ...opciones, headers };
  }
  const direccion = urlDe(recurso);
  const respuesta = await (direccion.includes('/auth/v1/')
    ? fetchConLimite(recurso, con, LIMITE_DE_ACCESO_MS)
    : fetch(recurso, con).catch(sinRepetir));
  if (renovacionSinVeredicto(direccion, respuesta.status, respuesta.headers.get('content-type')))
    throw new TypeError('Network request failed');
  if (escucha && (respuesta.status === 401 || respuesta.status === 403))
    await avisarSiCerraron(respuesta, direccion, autorizacionDe(recurso, con));
  return respuesta;
}

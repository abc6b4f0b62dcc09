import { describirAparato } from '../device/aparato';
import { hayRed } from '../device/red';
import { diceAccesoVencido, diceSesionCerrada, sesionDeLaCabecera } from '../sesion/protocolo';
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

type Renovacion = (vencida: string) => Promise<string | null>;
let renovar: Renovacion | null = null;

/**
 * Registers who answers the token that takes the place of an expired one: null when the backend refuses to
 * renew it, and a failure when that can't be told.
 */
export const renovarElAccesoCon = (nueva: Renovacion): void => {
  renovar = nueva;
};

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

/** What a refused request is told about its token; a body that is no JSON says nothing. */
const motivoDe = (respuesta: Response): Promise<unknown> =>
  respuesta
    .clone()
    .json()
    .catch(() => null);

/** What `renovar` says of the token in this header; undefined when it can't. */
function renovada(autorizacion: string | null): Promise<string | null | undefined> | undefined {
  const vencida = /^bearer +(\S+)$/i.exec(autorizacion?.trim() ?? '')?.[1];
  return vencida ? renovar?.(vencida).catch(() => undefined) : undefined;
}

/**
 * The road of every request of the backend client: names the device, bounds sign-in requests, keeps
 * the stored session through refreshes without a verdict, renews an expired access, and tells of a
 * closed session.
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
  const pedir = (opciones: RequestInit) =>
    direccion.includes('/auth/v1/')
      ? fetchConLimite(recurso, opciones, LIMITE_DE_ACCESO_MS)
      : fetch(recurso, opciones).catch(sinRepetir);
  let respuesta = await pedir(con);
  if (renovacionSinVeredicto(direccion, respuesta.status, respuesta.headers.get('content-type')))
    throw new TypeError('Network request failed');
  if (respuesta.status !== 401 && respuesta.status !== 403) return respuesta;

  const autorizacion = autorizacionDe(recurso, con);
  let motivo = await motivoDe(respuesta);
  // The client renews its access by the device's clock, which may be slow. The answer to a HEAD has no
  // body that could name the reason.
  if (diceAccesoVencido(motivo) || (respuesta.status === 401 && con.method === 'HEAD')) {
    const ficha = await renovada(autorizacion);
    // By its own clock the client would still take the session for open.
    if (ficha === null) escucha?.(sesionDeLaCabecera(autorizacion));
    if (!ficha) return respuesta;
    // The refused request has changed nothing.
    const headers = new Headers(con.headers);
    headers.set('Authorization', `Bearer ${ficha}`);
    respuesta = await pedir({ ...con, headers });
    motivo = respuesta.ok ? null : await motivoDe(respuesta);
  }
  if (diceSesionCerrada(respuesta.status, direccion, motivo))
    escucha?.(sesionDeLaCabecera(autorizacion));
  return respuesta;
}

import { WEB_HOST } from '@/lib/config';

/**
 * The page that checks that a person asks for a code, as the phone's sheet shows it. It reports the
 * result in a message, or by going to an address that carries the same message.
 */
export type FichaHumana =
  | { estado: 'ok'; token: string }
  /** The check was not possible: the code is asked for without a token and the backend decides. */
  | { estado: 'sin_verificar' }
  | { estado: 'cancelada' };

export const PAGINA_DE_VERIFICACION = `${WEB_HOST}/verificacion`;
export const DIRECCION_DE_LA_FICHA = `${PAGINA_DE_VERIFICACION}/lista`;

const SOBRE = 'quintavela/ficha';
const esToken = (token: unknown): token is string =>
  typeof token === 'string' && /^[A-Za-z0-9._-]{20,4096}$/.test(token);
const LARGO_MAXIMO = 8_192;
const RETOS = 'https://challenges.cloudflare.com';

const esLaPagina = (direccion: string) =>
  direccion.startsWith(PAGINA_DE_VERIFICACION) &&
  /^([?#/]|$)/.test(direccion.slice(PAGINA_DE_VERIFICACION.length));

/** The result in a page's message; null for anything that is not one of its own. */
export function fichaDelMensaje(texto: unknown, origen: unknown): FichaHumana | null {
  if (typeof origen !== 'string' || !esLaPagina(origen)) return null;
  if (typeof texto !== 'string' || texto.length > LARGO_MAXIMO) return null;
  try {
    const { sobre, estado, token } = JSON.parse(texto);
    if (sobre !== SOBRE) return null;
    if (estado === 'sin_verificar') return { estado };
    return estado === 'ok' && esToken(token) ? { estado, token } : null;
  } catch {
    return null;
  }
}

export function fichaDeLaDireccion(direccion: unknown): FichaHumana | null {
  const inicio = `${DIRECCION_DE_LA_FICHA}#`;
  if (typeof direccion !== 'string' || !direccion.startsWith(inicio)) return null;
  try {
    const mensaje = decodeURIComponent(direccion.slice(inicio.length));
    return fichaDelMensaje(mensaje, PAGINA_DE_VERIFICACION);
  } catch {
    return null;
  }
}

/** What the page posts for a result. */
export const mensajeDeFicha = (ficha: FichaHumana): string =>
  JSON.stringify({ sobre: SOBRE, ...ficha });

export const direccionConFicha = (ficha: FichaHumana): string =>
  `${DIRECCION_DE_LA_FICHA}#${encodeURIComponent(mensajeDeFicha(ficha))}`;

/** Whether the sheet may load an address; in the top frame only the page and its challenge. */
export function cargaPermitidaEnLaHoja(direccion: unknown, enElMarcoPrincipal?: boolean): boolean {
  if (typeof direccion !== 'string') return false;
  if (/^about:(blank|srcdoc)([?#]|$)/.test(direccion)) return true;
  if (enElMarcoPrincipal === false) return /^(https:\/\/|blob:|data:)/.test(direccion);
  return esLaPagina(direccion) || direccion === RETOS || direccion.startsWith(`${RETOS}/`);
}

/** Pages of the vendor's that the widget links to: they open in the phone's browser. */
export const esDelProveedor = (direccion: string): boolean =>
  /^https:\/\/((www|developers)\.)?cloudflare\.com([/?#]|$)/.test(direccion);

/** What a request for a code carries of the check. */
export const opcionesDelCodigo = (ficha: FichaHumana): { captchaToken: string } | undefined =>
  ficha.estado === 'ok' && esToken(ficha.token) ? { captchaToken: ficha.token } : undefined;

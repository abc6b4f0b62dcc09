/** "DTE", type, place and till, correlative. */
export const FORMA_NUMERO_CONTROL = /^DTE-(\d{2})-([A-Z0-9]{8})-(\d{15})$/;
export const FORMA_CODIGO = /^[0-9A-F]{8}-[0-9A-F]{4}-[0-9A-F]{4}-[0-9A-F]{4}-[0-9A-F]{12}$/;

export interface NumeroDeControl {
  tipo: string;
  /** Codes of the place and of its till, which have a sequence of their own. */
  segmento: string;
  consecutivo: number;
  texto: string;
}

/** As people copy it from a printed document: in lower case, with blanks anywhere. */
const normalizar = (valor: unknown): string =>
  String(valor ?? '')
    .toUpperCase()
    .replace(/\s/g, '');

export function leerNumeroControl(valor: unknown): NumeroDeControl | null {
  const [texto, tipo, segmento, cifras] = FORMA_NUMERO_CONTROL.exec(normalizar(valor)) ?? [];
  const consecutivo = Number(cifras);
  if (!texto || !tipo || !segmento || !(consecutivo > 0)) return null;
  return { tipo, segmento, consecutivo, texto };
}

export function leerCodigoGeneracion(valor: unknown): string | null {
  const codigo = normalizar(valor);
  return FORMA_CODIGO.test(codigo) ? codigo : null;
}

/** For showing the number that comes next; a document's own is made when it takes its number. */
export const armarNumeroControl = (tipo: string, segmento: string, consecutivo: number): string =>
  `DTE-${tipo}-${segmento.toUpperCase().padEnd(8, '0').slice(0, 8)}-${String(consecutivo).padStart(15, '0')}`;

/*
 * Turns the text of a file from another invoicing system into the few fields needed to continue
 * its numbering, and then judges whether that document fits the company. Reading parses the text
 * as JSON or as a signed text, searches the result to a limited depth for the identification
 * section, and normalizes its two codes. It answers with a reason instead of throwing when
 * something is lacking. The check runs on a successful reading and returns objections, an empty
 * list meaning none; fields that are null are passed over there.
 */
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { AMBIENTE_PRUEBAS } from '../ambientes';
import { leerCodigoGeneracion, leerNumeroControl } from '../documentos/codigosDelDte';

/** The last document that another system issued; this one's numbers go on from it. */
export interface DocumentoAnterior {
  /**
   * Canonical text as rebuilt by the number reader, not the file's own spelling.
   */
  numeroControl: string;
  codigoGeneracion: string;
  /**
   * Two digits, from the file if it states them so, otherwise from the control number.
   */
  tipoDte: string;
  ambiente: string | null;
  /**
   * As the file writes it, possibly with hyphens; the comparison strips them.
   */
  nitEmisor: string | null;
  /**
   * Unchecked text. A form other than YYYY-MM-DD simply escapes the year check.
   */
  fecEmi: string | null;
  selloRecibido: string | null;
}

export type LecturaDeDocumento =
  { ok: true; documento: DocumentoAnterior } | { ok: false; motivo: string };

export interface Objecion {
  grave: true;
  texto: string;
}

type Registro = Record<string, unknown>;

/** Systems wrap a document in records of their own, but not deeper than this. */
const PROFUNDIDAD = 4;

/**
 * Arrays pass as well, which is what lets the search walk through lists.
 */
const esRegistro = (valor: unknown): valor is Registro =>
  typeof valor === 'object' && valor !== null;
const textoDe = (valor: unknown): string | null => (typeof valor === 'string' ? valor : null);

function leerJson(texto: string): unknown {
  try {
    return JSON.parse(texto);
  } catch {
    // Failure and a literal JSON null look the same to callers, and both count as no content.
    return null;
  }
}

/** What a signed text (compact JWS) says. Who signed is no matter here: the authority is asked. */
function comoJws(texto: string): unknown {
  const partes = texto.trim().split('.');
  const carga = partes[1] ?? '';
  // A short middle part rules out ordinary dotted text such as "1.2.3" before any decoding is
  // tried.
  if (partes.length !== 3 || carga.length < 20) return null;
  try {
    // JWS uses the URL-safe alphabet without padding, while atob expects + and /. It throws on
    // other characters, which the catch turns into null.
    const binario = atob(carga.replace(/=+$/, '').replace(/-/g, '+').replace(/_/g, '/'));
    // atob gives one character per byte, so the bytes must be decoded as UTF-8 or a name like
    // "Panadería" would come out garbled.
    return leerJson(new TextDecoder().decode(Uint8Array.from(binario, (c) => c.charCodeAt(0))));
  } catch {
    return null;
  }
}

/** The first answer that a value gives or, depth first, one of its members. */
function buscar<T>(
  valor: unknown,
  leer: (registro: Registro) => T | null,
  abreFirmados: boolean,
  nivel = 0,
): T | null {
  // The outermost value is level 0, so a record inside four wrappers is still read and one inside
  // five is not. The limit also ends the recursion through nested signed texts.
  if (nivel > PROFUNDIDAD) return null;
  // Opening a signed text costs one level. An ordinary string decodes to null, and the search goes
  // on with the next member.
  if (typeof valor === 'string')
    return abreFirmados ? buscar(comoJws(valor), leer, true, nivel + 1) : null;
  if (!esRegistro(valor)) return null;
  // The record itself is asked before its members, so an outer answer wins over a nested one.
  const hallado = leer(valor);
  if (hallado !== null) return hallado;
  for (const miembro of Object.values(valor)) {
    const dentro = buscar(miembro, leer, abreFirmados, nivel + 1);
    if (dentro !== null) return dentro;
  }
  return null;
}

/**
 * A missing issuer becomes an empty record, so its NIT can be read without a check and ends up
 * null.
 */
const comoDte = ({ identificacion, emisor }: Registro) =>
  esRegistro(identificacion) && identificacion.numeroControl
    ? { identificacion, emisor: esRegistro(emisor) ? emisor : {} }
    : null;

/** Reads the file that another system gives for a document: its JSON, bare, wrapped or signed. */
export function leerDocumentoAnterior(archivo: string): LecturaDeDocumento {
  const falla = (motivo: string): LecturaDeDocumento => ({ ok: false, motivo });
  // Trimming takes a byte-order mark along.
  const texto = archivo.trim();
  if (!texto) return falla('El archivo está vacío.');

  // A bare signed text is not JSON and falls to the second reader. One in quotes parses to a
  // string, which the search below opens.
  const contenido = leerJson(texto) ?? comoJws(texto);
  if (contenido === null)
    return falla(
      'Ese archivo no es el JSON de una factura electrónica. Busca el archivo que termina en .json.',
    );
  const dte = buscar(contenido, comoDte, true);
  if (!dte)
    return falla(
      'El archivo no trae la sección «identificacion» de un DTE. ¿Es el JSON de la factura, y no el de otra cosa?',
    );
  const { identificacion, emisor } = dte;
  const numero = leerNumeroControl(identificacion.numeroControl);
  if (!numero) return falla('El número de control del archivo no tiene la forma del MH.');
  const codigoGeneracion = leerCodigoGeneracion(identificacion.codigoGeneracion);
  if (!codigoGeneracion) return falla('El archivo no trae un código de generación válido.');

  const tipoDte = textoDe(identificacion.tipoDte) ?? '';
  // The seal is sought in the whole content, not just beside the section found, because a wrapper
  // may keep it in a separate answer record.
  return {
    ok: true,
    documento: {
      numeroControl: numero.texto,
      codigoGeneracion,
      tipoDte: /^\d{2}$/.test(tipoDte) ? tipoDte : numero.tipo,
      ambiente: textoDe(identificacion.ambiente),
      nitEmisor: emisor.nit == null ? null : String(emisor.nit),
      fecEmi: textoDe(identificacion.fecEmi),
      selloRecibido: buscar(contenido, (registro) => textoONull(registro.selloRecibido), false),
    },
  };
}

/** Why a document that was read well is none to go on from. */
export function revisarDocumento(
  { ambiente, nitEmisor, fecEmi }: DocumentoAnterior,
  empresa: { mh_environment: string | null; nit: string | null },
  ejercicio: number,
): Objecion[] {
  const textos: string[] = [];
  // Compared only when both environments are known; a null on either side raises no objection.
  if (ambiente && empresa.mh_environment && ambiente !== empresa.mh_environment)
    textos.push(
      ambiente === AMBIENTE_PRUEBAS
        ? 'Es un documento de PRUEBAS. La numeración de pruebas no cuenta para tus facturas reales: sube tu última factura de producción.'
        : 'Es un documento de PRODUCCIÓN, y tu empresa todavía está en pruebas. Aquí va uno de pruebas; el de producción lo usas cuando pases a Producción.',
    );
  // Digits alone are compared, so 0614-280390-112-1 equals 06142803901121.
  const [suyo, nuestro] = [soloDigitos(nitEmisor), soloDigitos(empresa.nit)];
  if (suyo && nuestro && suyo !== nuestro)
    textos.push('Ese documento lo emitió otro NIT, no tu empresa.');
  // Only the shape is tested: "20/12/2025" yields no year and therefore no objection.
  const anio = /^(\d{4})-\d{2}-\d{2}$/.exec(fecEmi ?? '')?.[1];
  if (anio && Number(anio) !== ejercicio)
    textos.push(
      `Es de ${anio}. La numeración vuelve a 1 cada enero: sólo cuenta tu última factura de ${ejercicio}.`,
    );
  return textos.map((texto) => ({ grave: true, texto }));
}

/**
 * Finding figures on a register's tape. Any text may be pasted here, so no pattern may run over a long
 * line once for each of its characters.
 */
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { sinTildes } from '@/lib/utils/texto/buscarTexto';

export const normalizar = (texto: string): string =>
  sinTildes(texto)
    .toUpperCase()
    .replace(/I\s*\.\s*V\s*\.\s*A\s*\.?/g, 'IVA')
    .replace(/N\s*[º°]\s*|NO\s*\.\s*|NUM\s*\.\s*/g, 'NO ')
    .replace(/[ \t]+/g, ' ')
    .replace(/ ?(?:\r\n?|\n) ?/g, '\n')
    .trim();

/** The first number of a text that is no percentage, as it is printed. */
function primerNumero(resto: string | null): string | null {
  for (const [, numero, porciento] of (resto ?? '').matchAll(/(-?\d[\d.,]*)(\s*%)?/g))
    if (!porciento) return /^.*\d/.exec(numero!)![0];
  return null;
}

const finito = (numero: number | null) => (Number.isFinite(numero) ? numero : null);

function montoDe(resto: string | null): number | null {
  const numero = primerNumero(resto);
  const monto = finito(leerMonto(numero?.replace('-', '')));
  return monto && numero?.startsWith('-') ? -monto : monto;
}

/** Null for what ends in cents. */
function enteroDe(resto: string | null): number | null {
  const numero = primerNumero(resto);
  return !numero || /[.,]\d\d$/.test(numero) ? null : finito(Number(numero.replace(/\D/g, '')));
}

const esDeConteo = (linea: string) => /\b(EMITID[AO]S?|CANTIDAD|CANT|NO DE)\b/.test(linea);

const esDeImpuesto = (linea: string) =>
  /\b(IVA|IMPUESTOS?|TRIBUTOS?|DEBITO FISCAL|RETENCION(?:ES)?)\b/.test(linea);

function esDeRango(linea: string): boolean {
  const inicio = linea.search(/\b(DEL|DESDE|INICIAL|PRIMER[OA]?)\b/);
  return (
    (inicio >= 0 && /\b(AL|HASTA|FINAL|ULTIM[OA])\b/.test(linea.slice(inicio))) ||
    /\d\s*[-–—/]\s*\d/.test(linea)
  );
}

/** A label at the start of a line beats any in mid-line, and an earlier label beats a later one. */
const etiquetas = (...patrones: string[]) => ({
  alguna: new RegExp(patrones.join('|')),
  enOrden: ['^', '(?:^|[^A-Z])'].flatMap((antes) =>
    patrones.map((patron) => new RegExp(`${antes}(?:${patron})(?![A-Z])`)),
  ),
});

const ETIQUETAS = {
  ventaGravada: etiquetas('VENTAS? GRAVADAS?', 'GRAVADAS?', 'GRAVADO'),
  ventaExenta: etiquetas('VENTAS? EXENTAS?', 'EXENTAS?', 'EXENTO'),
  ventaNoSujeta: etiquetas('VENTAS? NO SUJETAS?', 'NO SUJETAS?', 'NO SUJETO'),
  iva: etiquetas('IVA 13%', 'IVA13%', 'IVA'),
  total: etiquetas('GRAN TOTAL', 'TOTAL VENTAS?', 'VENTA TOTAL', 'TOTAL'),
  cantidad: etiquetas(
    'CANTIDAD DE (?:TIQUETES?|DOCUMENTOS?|TRANSACCIONES)',
    'NO DE (?:TIQUETES?|DOCUMENTOS?|TRANSACCIONES)',
    'TIQUETES? EMITIDOS?',
    'DOCUMENTOS? EMITIDOS?',
    'TRANSACCIONES',
    'TIQUETES?',
    'CANT',
  ),
  numeroZ: etiquetas('CORTE Z', 'REPORTE Z', 'CIERRE Z', 'Z NO', 'CORTE NO', 'CORTE'),
  caja: etiquetas('CAJA NO', 'TERMINAL', 'CAJA', 'POS NO', 'POS'),
};

/** What follows a figure's label, if it holds a digit. Its line is taken out of `lineas`. */
function trasEtiqueta(
  lineas: string[],
  cifra: keyof typeof ETIQUETAS,
  ...saltar: ((linea: string) => boolean)[]
): string | null {
  const { alguna, enOrden } = ETIQUETAS[cifra];
  const candidatas = lineas.filter(
    (linea) => alguna.test(linea) && !saltar.some((salta) => salta(linea)),
  );
  for (const etiqueta of enOrden)
    for (const linea of candidatas) {
      const hallada = etiqueta.exec(linea);
      const resto = hallada && linea.slice(hallada.index + hallada[0].length);
      if (!resto || !/\d/.test(resto)) continue;
      lineas.splice(lineas.indexOf(linea), 1);
      return resto;
    }
  return null;
}

function rangoDe(texto: string) {
  const corrido = texto.replaceAll('\n', ' ');
  const [, del, al] =
    /(?:DEL|DESDE|INICIAL|PRIMER[OA]?)\D{0,20}?(\d{1,15})\D{1,20}?(?:AL|HASTA|FINAL|ULTIM[OA])\D{0,20}?(\d{1,15})/.exec(
      corrido,
    ) ??
    /(?:TIQUETES?|DOCUMENTOS?|FACTURAS?|FOLIOS?)\D{0,20}?(\d{1,15})\s*[-–—/]\s*(\d{1,15})/.exec(
      corrido,
    ) ??
    [];
  const [docDel, docAl] = [Number(del), Number(al)];
  return docAl >= docDel ? { docDel, docAl } : { docDel: null, docAl: null };
}

/** Day first, as El Salvador writes it, unless that cannot be. The month's length is not asked. */
export function fechaDe(texto: string): string | null {
  const numeros = (forma: RegExp) => forma.exec(texto)?.slice(1).map(Number);
  const [primero = 0, segundo = 0, tercero = 0] = numeros(/(\d\d?)[-/](\d\d?)[-/](\d{2,4})/) ?? [];
  const conSiglo = tercero < 100 ? tercero + 2000 : tercero;
  const [anio = 0, mes = 0, dia = 0] =
    numeros(/(20\d\d)[-/](\d\d?)[-/](\d\d?)/) ??
    (segundo > 12 && primero <= 12 ? [conSiglo, primero, segundo] : [conSiglo, segundo, primero]);
  if (mes < 1 || mes > 12 || dia < 1 || dia > 31 || anio < 2020 || anio > 2100) return null;
  return [anio, mes, dia].map((parte) => String(parte).padStart(2, '0')).join('-');
}

/** The figures of a normalised tape. What is not found stays null: nothing is guessed. */
export function cifrasDeLaCinta(texto: string) {
  const lineas = texto.split('\n');
  // The register may share its line with another figure; of the others, each line gives only one.
  const trasCaja = trasEtiqueta([...lineas], 'caja');
  return {
    ...rangoDe(texto),
    ventaGravada: montoDe(trasEtiqueta(lineas, 'ventaGravada', esDeConteo)),
    ventaExenta: montoDe(trasEtiqueta(lineas, 'ventaExenta', esDeConteo)),
    ventaNoSujeta: montoDe(trasEtiqueta(lineas, 'ventaNoSujeta', esDeConteo)),
    iva: montoDe(trasEtiqueta(lineas, 'iva', esDeConteo)),
    total: montoDe(trasEtiqueta(lineas, 'total', esDeConteo, esDeImpuesto)),
    cantidad: enteroDe(trasEtiqueta(lineas, 'cantidad', esDeRango)),
    numeroZ: enteroDe(trasEtiqueta(lineas, 'numeroZ')),
    caja:
      trasCaja
        ?.match(/[A-Z0-9-]+/g)
        ?.find((palabra) => /\d/.test(palabra))
        ?.slice(0, 14) ?? null,
    fecha: fechaDe(texto),
  };
}

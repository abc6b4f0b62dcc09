import { aDolares } from '@/lib/utils/dinero/centavos';
import type { Montos } from './movimientos';

export interface Tabla {
  titulo: string;
  columnas: { titulo: string; deDinero: boolean }[];
  /** Amounts are dollars, everything else is text. */
  filas: (string | number)[][];
  totales: (string | number)[];
  csv: string;
}

export type Textos<F> = Record<string, (fila: F) => string | null>;

/**
 * A spreadsheet runs a text that begins like a formula, and a client chooses its own name. It also
 * takes a long row of digits for a number and drops its zeros. An apostrophe keeps both a text.
 */
function celda(valor: string | number): string {
  if (typeof valor === 'number') return valor.toFixed(2);
  const texto = /^\s*[=+\-@]|^[\t\r]|^(0\d+|\d{12,})$/.test(valor) ? `'${valor}` : valor;
  return `"${texto.replaceAll('"', '""')}"`;
}

export function tabla<F extends { montos: Montos }>(
  titulo: string,
  origen: F[],
  textos: Textos<F>,
  dinero: Record<string, keyof Montos>,
): Tabla {
  const [leer, claves] = [Object.values(textos), Object.values(dinero)];
  const titulos = [...Object.keys(textos), ...Object.keys(dinero)];
  const filas = origen.map((fila) => [
    ...leer.map((texto) => texto(fila) ?? ''),
    ...claves.map((clave) => aDolares(fila.montos[clave])),
  ]);
  const totales = [
    ...leer.map((_, i) => (i === 0 && claves.length ? 'Totales' : '')),
    ...claves.map((clave) =>
      aDolares(origen.reduce((suma, { montos }) => suma + montos[clave], 0)),
    ),
  ];
  const lineas = [titulos, ...filas, ...(claves.length ? [totales] : [])];
  return {
    titulo,
    columnas: titulos.map((uno, i) => ({ titulo: uno, deDinero: i >= leer.length })),
    filas,
    totales,
    // The byte-order mark tells spreadsheets that accents are UTF-8.
    csv: `\uFEFF${lineas.map((linea) => `${linea.map(celda).join(',')}\r\n`).join('')}`,
  };
}

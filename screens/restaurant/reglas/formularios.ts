/** What the restaurant's forms accept. */
import type { Cuenta } from './filas';

export const NUMERO_MESA_MAX = 12;

/**
 * Makes "Mesa  1" and "mesa 1" the same table.
 */
const comparable = (numero: string) => numero.trim().toLowerCase().replace(/\s+/g, ' ');

const mal = (problema: 'vacio' | 'largo' | 'caracteres' | 'repetido', mensaje: string) =>
  ({ ok: false, problema, mensaje }) as const;

/**
 * Checks the trimmed text but doesn't return it, so the caller trims again before saving. When
 * renaming, `existentes` must leave out the table's own name or it counts as repeated.
 */
export function validarNumeroDeMesa(escrito: string | null, existentes: readonly string[] = []) {
  const numero = (escrito ?? '').trim();
  if (!numero) return mal('vacio', 'La mesa necesita un número o un nombre.');
  if (numero.length > NUMERO_MESA_MAX)
    return mal(
      'largo',
      `Máximo ${NUMERO_MESA_MAX} caracteres: tiene que caber en la mesa del plano.`,
    );
  // Accented letters pass in any script; a tab inside the name does not, since just the plain
  // space is listed.
  if (/[^\p{L}\p{N} -]/u.test(numero))
    return mal('caracteres', 'Sólo letras, números, espacios y guiones.');
  if (existentes.some((otro) => comparable(otro) === comparable(numero)))
    return mal('repetido', `Ya hay una mesa «${numero}».`);
  return { ok: true, problema: null, mensaje: null } as const;
}

export function siguienteNumeroDeMesa(existentes: readonly string[] = []): string {
  // Names such as "12A" are skipped and gaps stay open: "1", "7" and "Barra" give "8", and an
  // empty list gives "1".
  const numeros = existentes.filter((numero) => /^\d+$/.test(numero.trim())).map(Number);
  return String(Math.max(0, ...numeros) + 1);
}

/** A typed number of people, 1 to 99. */
export const cuantaGente = (escrito: string, porDefecto: number): number =>
  Math.min(99, Math.max(1, Math.trunc(Number(escrito)) || porDefecto));

export function problemaDelNombre(nombre: string, abiertas: readonly Cuenta[]): string | null {
  if (!nombre) return 'La cuenta necesita un nombre — así la pide quien paga.';
  // Stored names are trimmed here but `nombre` is not, so it must arrive trimmed.
  return abiertas.some((cuenta) => cuenta.nombre.trim().toLowerCase() === nombre.toLowerCase())
    ? `Ya hay una cuenta «${nombre}» abierta en esta mesa.`
    : null;
}

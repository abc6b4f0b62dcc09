/*
 * Turns the raw items of a request into a declaration, or into the first error found. leerItem
 * checks and normalises one item at a time; leerItems then requires that all share one receipt
 * type and one month, or that all are corrections. Nothing is read from the database, so whether a
 * reference exists is left to declarar.
 */
import {
  type Declaracion,
  type ItemEOE,
  LARGO_DE_DESCRIPCION,
  MAX_ITEMS_EOE,
  numeroDelTiquete,
} from '@/lib/caja/declaracion';
import { CODIGOS_OPERACION_ESPECIAL } from '@/lib/fiscal/catalogos/operacionesEspeciales';
import { leerCodigoGeneracion } from '@/lib/fiscal/documentos/codigosDelDte';
import { round2 } from '@/lib/utils/dinero/round2';
import { esTextoDeDia } from '@/lib/utils/fechas/diaSV';
import { escribirFecha, leerFecha } from '@/lib/utils/fechas/fechaEscrita';

/** 2,000 of them stay below the schema's limit for a sum. */
const MONTO_MAXIMO = 10_000_000;
const LARGO_DE_NUMERO = 36;

/**
 * Control characters and unpaired surrogates become spaces, and values that are neither text nor
 * number become an empty string, which the callers treat as absent.
 */
const comoTexto = (valor: unknown): string =>
  typeof valor === 'string' || typeof valor === 'number'
    ? String(valor)
        .replace(/[\p{Cc}\p{Cs}]/gu, ' ')
        .trim()
    : '';

/**
 * NaN and Infinity fail the comparison, and a number written as text fails the type check. The
 * limit itself is excluded.
 */
const esMonto = (valor: unknown): valor is number =>
  typeof valor === 'number' && Math.abs(valor) < MONTO_MAXIMO;

/** The item, or what is wrong with it. */
function leerItem(crudo: Record<string, unknown>): ItemEOE | string {
  // The defaults apply only to undefined: a ventaExenta of null is refused further down as an
  // unreadable amount.
  const { cantidad, fechaEmision, ventaGravada, ventaExenta = 0, ventaNoSuj = 0 } = crudo;
  const tipoDocumento = CODIGOS_OPERACION_ESPECIAL.find((uno) => uno === crudo.tipoDocumento);
  if (!tipoDocumento)
    return 'Sólo se declaran Facturas Simplificadas y comprobantes de control interno.';
  // The shape of the text is not enough: the day must also be readable again after being written
  // out.
  if (!esTextoDeDia(fechaEmision) || !leerFecha(escribirFecha(fechaEmision)))
    return 'Hay una fecha que no se puede leer.';
  if (!esMonto(ventaGravada) || !esMonto(ventaExenta) || !esMonto(ventaNoSuj))
    return 'Hay un monto que no se puede leer.';
  if (Math.min(ventaGravada, ventaExenta, ventaNoSuj) < 0)
    return 'Los montos no pueden ser negativos.';
  if (typeof cantidad !== 'number' || !Number.isSafeInteger(cantidad) || cantidad < 1)
    return 'La cantidad de comprobantes tiene que ser 1 o más.';
  const descripcion = comoTexto(crudo.descripcion);
  if (!descripcion || descripcion.length > LARGO_DE_DESCRIPCION)
    return `La descripción lleva de 1 a ${LARGO_DE_DESCRIPCION} caracteres.`;
  const referencia = leerCodigoGeneracion(comoTexto(crudo.codigoGeneracionRef));
  // A reference that is present but unreadable is refused. Dropping it would turn the correction
  // into an ordinary declaration of the month.
  if (crudo.codigoGeneracionRef != null && !referencia) return SIN_REFERENCIA;
  const [docDel = null, docAl = null] = [crudo.docDel, crudo.docAl].map(
    (n) => comoTexto(n) || null,
  );
  // From 5 to 9 is a range, and so is 5 to 5, but 9 to 5 is not. The length assertions rely on the
  // first comparison being false when a number is missing.
  const esRango =
    numeroDelTiquete(docDel) <= numeroDelTiquete(docAl) &&
    Math.max(docDel!.length, docAl!.length) <= LARGO_DE_NUMERO;
  // Without a valid range an item passes only if it is a correction and both numbers are empty;
  // one number alone is refused even there.
  if (!esRango && (docDel || docAl || !referencia))
    return 'Revisa el primer y el último número de los comprobantes.';
  return {
    tipoDocumento,
    ...(referencia && { codigoGeneracionRef: referencia }),
    numDocumento: null,
    fechaEmision,
    cantidad,
    descripcion,
    docDel,
    docAl,
    precioUni: esMonto(crudo.precioUni) ? crudo.precioUni : 0,
    ventaNoSuj: round2(ventaNoSuj),
    ventaExenta: round2(ventaExenta),
    ventaGravada: round2(ventaGravada),
  };
}

export const SIN_REFERENCIA =
  'Sólo se corrige una declaración de esos comprobantes que Hacienda haya aceptado en los últimos 3 meses.';

export function leerItems(crudos: unknown): Declaracion | { error: string } {
  if (!Array.isArray(crudos) || crudos.length === 0) return { error: 'No hay nada que declarar.' };
  if (crudos.length > MAX_ITEMS_EOE)
    return { error: `Un evento admite como máximo ${MAX_ITEMS_EOE} ítems.` };
  const items: ItemEOE[] = [];
  for (const crudo of crudos) {
    // A null entry is read as an empty object and so fails on its receipt type instead of
    // throwing.
    const item = leerItem(crudo ?? {});
    if (typeof item === 'string') return { error: item };
    items.push(item);
  }
  // An item of 2024-05-17 belongs to 2024-05, while a correction belongs to null whatever its
  // date.
  const periodoDe = ({ codigoGeneracionRef, fechaEmision }: ItemEOE) =>
    codigoGeneracionRef ? null : fechaEmision.slice(0, 7);
  // The first item sets type and month for the rest. As null differs from any month, a mix of
  // corrections and monthly items is refused too.
  const [tipo, periodo] = [items[0]!.tipoDocumento, periodoDe(items[0]!)];
  if (items.some(({ tipoDocumento }) => tipoDocumento !== tipo))
    return { error: 'Una declaración lleva un solo tipo de comprobante.' };
  if (items.some((item) => periodoDe(item) !== periodo))
    return { error: 'Una declaración lleva un solo mes, y las correcciones van aparte.' };
  return { tipo, periodo, items };
}

/** Whether the figures of a Z report bear one another out. */
import { baseDelCorte } from '@/lib/caja/proyectarLibro';
import { ivaContenidoEnCentavos, ivaDeNetoEnCentavos } from '@/lib/fiscal/precios/iva';
import { aCentavos, aDolares } from '@/lib/utils/dinero/centavos';
import { formatNumber } from '@/lib/utils/dinero/formatCurrency';
import { esTextoDeDia } from '@/lib/utils/fechas/diaSV';

/**
 * Null means that the figure was not read, which differs from a printed 0: a check whose main
 * figures are null is skipped instead of failed.
 */
export type ValoresZ = Record<
  | 'docDel'
  | 'docAl'
  | 'cantidad'
  | 'ventaGravada'
  | 'ventaExenta'
  | 'ventaNoSujeta'
  | 'iva'
  | 'total',
  number | null
>;

export interface Comprobacion {
  nombre: 'correlatividad' | 'suma' | 'iva' | 'fecha' | 'reporte' | 'dte';
  cuadra: boolean;
  dice: string;
}

/** Registers round in their own ways: one cent of difference agrees. */
const cuadran = (centavos: number, impreso: number) => Math.abs(centavos - aCentavos(impreso)) <= 1;

/**
 * False when the VAT comes on top of the taxed sales, true when it is inside them, null when it
 * fits neither way. For 1130.00, a VAT of 146.90 gives false, 130.00 gives true and 99.00 gives
 * null.
 */
function traeElIva(gravada: number, iva: number): boolean | null {
  // Small amounts can fit both ways within the cent allowed: 1.00 with a VAT of 0.12 does. Being
  // tried first, the reading without VAT inside wins.
  if (cuadran(ivaDeNetoEnCentavos(aCentavos(gravada)), iva)) return false;
  // The || null turns a failed comparison into "unknown"; a plain false would claim that the VAT
  // is on top.
  return cuadran(ivaContenidoEnCentavos(aCentavos(gravada)), iva) || null;
}

function correlatividad(del: number, al: number, cantidad: number): Comprobacion {
  // Both ends count: 10234 to 10301 is 68 numbers, not 67.
  const numeros = al - del + 1;
  const cuadra = numeros === cantidad;
  const dice = cuadra
    ? `Del ${del} al ${al} son ${numeros} tiquetes, y la caja dice ${cantidad}.`
    : `Del ${del} al ${al} son ${numeros} números, pero la caja dice ${cantidad} tiquetes. La diferencia son ${Math.abs(numeros - cantidad)} — normalmente anulados. Confirmalo antes de declarar.`;
  return { nombre: 'correlatividad', cuadra, dice };
}

function suma(partes: (number | null)[], total: number): Comprobacion {
  // Adds whole cents, so no binary fractions pile up. A part that was not read counts as 0.
  const centavos = partes.reduce<number>((suma, parte) => suma + aCentavos(parte ?? 0), 0);
  const cuadra = cuadran(centavos, total);
  const dice = `Las ventas suman ${formatNumber(aDolares(centavos))} y el total impreso dice ${formatNumber(total)}.`;
  return {
    nombre: 'suma',
    cuadra,
    dice: cuadra ? dice : `${dice} Revisa la foto: puede haber un dígito mal leído.`,
  };
}

function delIva(gravada: number, iva: number, esBruta: boolean | null, base: number | null) {
  if (base === null)
    return `El IVA impreso (${formatNumber(iva)}) no cuadra con la gravada (${formatNumber(gravada)}) ni con IVA adentro ni por fuera. No se puede saber cuál declarar.`;
  return esBruta
    ? `La caja imprime la gravada con IVA adentro; sin IVA son ${formatNumber(base)}.`
    : `La caja imprime la gravada sin IVA: ${formatNumber(base)}.`;
}

export function juzgarValores(
  { docDel, docAl, cantidad, ventaGravada, ventaExenta, ventaNoSujeta, iva, total }: ValoresZ,
  { fecha, hoy }: { fecha?: string | null; hoy?: string } = {},
) {
  // Taxed sales of 0 tell nothing about where the VAT is, so they get no VAT check. A printed VAT
  // of 0 beside positive sales is still judged.
  const hayIva = ventaGravada !== null && ventaGravada > 0 && iva !== null;
  const gravadaEsBruta = hayIva ? traeElIva(ventaGravada, iva) : null;
  const baseGravada = hayIva ? baseDelCorte({ ventaGravada, gravadaEsBruta }) : null;

  const comprobaciones: Comprobacion[] = [];
  if (docDel !== null && docAl !== null && cantidad !== null)
    comprobaciones.push(correlatividad(docDel, docAl, cantidad));
  if (total !== null && ventaGravada !== null) {
    // VAT joins the sum just when it is known to be on top. Inside the sales it would be counted
    // twice, and when it fits neither way it is left out.
    const ivaAparte = gravadaEsBruta === false ? iva : 0;
    comprobaciones.push(suma([ventaGravada, ventaExenta, ventaNoSujeta, ivaAparte], total));
  }
  if (hayIva)
    comprobaciones.push({
      nombre: 'iva',
      cuadra: gravadaEsBruta !== null,
      dice: delIva(ventaGravada, iva, gravadaEsBruta, baseGravada),
    });
  // Year-first dates with padded parts compare as text in calendar order. Without a date or
  // without hoy nothing is pushed, so a caller that leaves hoy out gets no date check.
  if (esTextoDeDia(fecha) && esTextoDeDia(hoy) && fecha > hoy)
    comprobaciones.push({
      nombre: 'fecha',
      cuadra: false,
      dice: `La cinta dice ${fecha} y hoy es ${hoy}. Un corte Z se imprime al cerrar el día: no puede ser de mañana. Revisa la fecha contra el papel.`,
    });
  return { gravadaEsBruta, baseGravada, comprobaciones };
}

/** What one account's document will list, and the same as the point of sale takes it. */
import { aCentavos, aDolares, type Centavos } from '@/lib/utils/dinero/centavos';
import type { PlatoPorCobrar } from '@/lib/ventas/cobroDeMesa';
import { type Detalle, detalleDeLaMesa, type LineaDelDetalle } from './detalle';
import type { FilaDeCuenta, FilaDeLinea } from './filas';
import { CUENTA_QUE_NO_ESTA, yaTieneDocumento } from './textos';
import { sumar } from './totales';

interface Parte {
  descripcion: string;
  cantidad: number;
  precioUnitarioCentavos: Centavos;
}

interface BorradorDeCuenta {
  puedeEmitir: boolean;
  /**
   * Null exactly when `puedeEmitir` is true.
   */
  motivo: string | null;
  /** The tip is never one of them. */
  items: (Parte & { gravada: boolean; productId: string | null })[];
  consumoCentavos: Centavos;
  propinaCentavos: Centavos;
  aPagarCentavos: Centavos;
  cuadra: boolean;
}

/**
 * Gives what one line puts on this account's document, or null if it puts nothing there. Quantity
 * times unit price has to equal the cents owed exactly, which decides the form of each part.
 */
function parteDe(linea: LineaDelDetalle, cuentaId: string): Parte | null {
  const { descripcion, cantidad, centavos, trozos } = linea;
  const deUna = (descripcion: string, precioUnitarioCentavos: Centavos) => ({
    descripcion,
    cantidad: 1,
    precioUnitarioCentavos,
  });
  if (linea.cuentaId !== cuentaId) {
    // An account outside the split, or one whose share came to 0 cents, gets no item.
    const suyo = trozos.find((trozo) => trozo.cuentaId === cuentaId)?.centavos ?? 0;
    return suyo > 0 ? deUna(`${descripcion} (compartida entre ${trozos.length})`, suyo) : null;
  }
  // The quantity survives if the cents divide evenly: 999 for 3 gives 3 at 333. With 1000 for 3 a
  // unit price would lose a cent, so the line becomes one "3 × Agua" at 1000.
  if (Number.isInteger(cantidad) && cantidad > 0 && centavos % cantidad === 0)
    return { descripcion, cantidad, precioUnitarioCentavos: centavos / cantidad };
  return deUna(cantidad > 1 ? `${cantidad} × ${descripcion}` : descripcion, centavos);
}

export function borradorDeCuenta(
  cuentaId: string,
  detalle: Detalle,
  filas: readonly FilaDeLinea[] = [],
): BorradorDeCuenta {
  const cuenta = detalle.cuentas.find(({ id }) => id === cuentaId);
  const { consumoCentavos = 0, propinaCentavos = 0, aPagarCentavos = 0 } = cuenta ?? {};
  const cifras = { consumoCentavos, propinaCentavos, aPagarCentavos };
  // Refusals still carry the account's figures, or zeros when the account isn't in `detalle`.
  if (!cuenta || cuenta.cobrada) {
    const motivo = cuenta ? yaTieneDocumento(cuenta.nombre) : CUENTA_QUE_NO_ESTA;
    return { puedeEmitir: false, motivo, items: [], ...cifras, cuadra: true };
  }
  const items = detalle.lineas.flatMap((linea) => {
    const parte = parteDe(linea, cuentaId);
    if (!parte) return [];
    const fila = filas.find(({ id }) => id === linea.id);
    // A missing row counts as taxed and has no product, so leaving out `filas` makes every item
    // so.
    return { ...parte, gravada: fila?.gravada !== false, productId: fila?.product_id ?? null };
  });
  const cuadra =
    sumar(items.map((item) => item.cantidad * item.precioUnitarioCentavos)) === consumoCentavos;
  const descuadre = cuadra ? null : 'El reparto de esta cuenta no cuadra. No se puede cobrar.';
  // A tip alone is not enough to charge: consumption must be above 0, and that reason wins over a
  // mismatch.
  const motivo = consumoCentavos > 0 ? descuadre : `«${cuenta.nombre}» no consumió nada todavía.`;
  return { puedeEmitir: !motivo, motivo, items, ...cifras, cuadra };
}

export function carritoDeCuenta(borrador: BorradorDeCuenta) {
  // The index keeps ids distinct when two items share a description.
  const items = borrador.items.map((item, i): PlatoPorCobrar & { esSuelto: true } => ({
    id: `mesa-${i}-${item.descripcion}`,
    name: item.descripcion,
    price: aDolares(item.precioUnitarioCentavos),
    qty: item.cantidad,
    esSuelto: true,
    tax_type: item.gravada ? 'GRAVADO' : 'EXENTO',
  }));
  // Adds up the dollar prices again instead of reusing the cents, so `cuadra` notices a cent lost
  // in the conversion.
  const totalCentavos = sumar(items.map(({ price, qty }) => aCentavos(price * qty)));
  return { items, totalCentavos, cuadra: totalCentavos === borrador.consumoCentavos };
}

/** What a table as it stands now has the point of sale charge of an account; null when it is not open. */
export function loQueDebe(
  cuentaId: string,
  { cuentas, lineas }: { cuentas: readonly FilaDeCuenta[]; lineas: readonly FilaDeLinea[] },
) {
  if (!cuentas.some(({ id }) => id === cuentaId)) return null;
  // `lineas` goes in twice because the detail drops the tax flag and the product id.
  const borrador = borradorDeCuenta(cuentaId, detalleDeLaMesa(cuentas, lineas), lineas);
  return {
    items: carritoDeCuenta(borrador).items,
    propinaCentavos: borrador.propinaCentavos,
  };
}

import type { TributoDelResumen } from '@/lib/fiscal/documentos/documento';
import type { DTERequestItem } from '@/lib/fiscal/documentos/solicitud';
import { esCombustible, esHotel } from '@/lib/fiscal/precios/montosDelMotor';
import {
  calcularTributosItem,
  getTributo,
  nombreOficial,
  type TributoDeLinea,
  vaEnSuLinea,
} from '@/lib/fiscal/precios/tributos';
import { round2 } from '@/lib/utils/dinero/round2';
import { sumar } from './lineas';

/** Taxes besides the VAT: of tourism, of fuel, of what each product bears. */

/**
 * What an item owes of them; the calculators' lines bring theirs along. `venta` is what it comes to with
 * its VAT inside, `neta` without: what is charged on top of a price is no tax on its VAT.
 */
export function especificosDe(item: DTERequestItem, venta: number, neta: number): TributoDeLinea[] {
  const elegidos = (item.tributos_especificos ?? []).filter(({ codigo }) => !vaEnSuLinea(codigo));
  if (elegidos.length === 0) return [];
  if (esCombustible(item))
    return [
      { codigo: 'D1', descripcion: 'FOVIAL', monto: item.fuel_fovial },
      { codigo: 'C8', descripcion: 'COTRANS', monto: item.fuel_cotrans },
    ];
  if (esHotel(item))
    return [
      {
        codigo: '59',
        descripcion: nombreOficial('59') ?? 'Turismo: por alojamiento (5%)',
        monto: item.hotel_contribucion_turismo,
      },
    ];
  const calculados = elegidos.map((elegido) =>
    calcularTributosItem(
      [elegido],
      item.quantity,
      getTributo(elegido.codigo)?.exentoDeIva ? neta : venta,
    ),
  );
  const fallas = calculados.flatMap((uno) => uno.fallas);
  if (fallas.length > 0)
    throw new Error(
      `No se puede emitir: ${fallas.map(({ motivo }) => motivo).join('; ')}. Revisa los tributos del producto «${item.description}» en Inventario.`,
    );
  return calculados.flatMap(({ tributos }) => tributos);
}

/** As a summary states them: each once. */
export function juntarEspecificos(tributos: readonly TributoDeLinea[]): TributoDelResumen[] {
  const porCodigo = new Map<string, TributoDelResumen>();
  for (const { codigo, descripcion, monto } of tributos) {
    const entrada = porCodigo.get(codigo);
    if (entrada) entrada.valor = round2(entrada.valor + monto);
    else porCodigo.set(codigo, { codigo, descripcion, valor: round2(monto) });
  }
  return [...porCodigo.values()];
}

/** What they add to the total: the others are in the price already. */
export const fueraDelPrecio = (tributos: readonly TributoDelResumen[]): number =>
  sumar(tributos.filter(({ codigo }) => getTributo(codigo)?.exentoDeIva).map(({ valor }) => valor));

import type { DTERequestItem } from '@/lib/fiscal/documentos/solicitud';
import { IVA_PORCENTAJE } from '@/lib/fiscal/precios/iva';
import { type CifrasDeCombustible, esCombustible } from '@/lib/fiscal/precios/montosDelMotor';
import { vaEnSuLinea } from '@/lib/fiscal/precios/tributos';
import { round2 } from '@/lib/utils/dinero/round2';
import { aOchoDecimales, descontar } from './lineas';
import { conTributosAparte } from './tributosAparte';

/** A Factura keeps the VAT inside its prices; a Crédito fiscal takes it out and adds it up apart. */
export const CREDITO_FISCAL = '03';
export const FACTURA = '01';
/** CAT-014. */
const GALON = 22;
const OTRA_UNIDAD = 99;

export interface LineaDeVenta {
  numItem: number;
  tipoItem: number;
  numeroDocumento: null;
  codigo: null;
  codTributo: string | null;
  descripcion: string;
  cantidad: number;
  uniMedida: number;
  precioUni: number;
  montoDescu: number;
  ventaNoSuj: number;
  ventaExenta: number;
  ventaGravada: number;
  tributos: string[] | null;
  psv: number;
  noGravado: number;
  ivaItem?: number;
}

export function calculateItemTributos(item: DTERequestItem, tipoDte: string): string[] | null {
  const codigos = new Set<string>();
  if (tipoDte !== FACTURA && item.taxable !== false) codigos.add('20');
  for (const { codigo } of item.tributos_especificos ?? [])
    if (!vaEnSuLinea(codigo)) codigos.add(codigo);
  return codigos.size > 0 ? [...codigos] : null;
}

/** The line as the customer pays it, VAT inside, for both types. */
export function conIvaDentro({ quantity, unitPrice, discount }: DTERequestItem) {
  const precioUni = round2(unitPrice);
  return { precioUni, ...descontar(round2(quantity * precioUni), discount) };
}

/** What an article and a fuel line say differently. */
type Propio = Pick<
  LineaDeVenta,
  | 'tipoItem'
  | 'descripcion'
  | 'cantidad'
  | 'uniMedida'
  | 'precioUni'
  | 'montoDescu'
  | 'ventaExenta'
  | 'ventaGravada'
  | 'tributos'
  | 'ivaItem'
>;

function montosDeArticulo(item: DTERequestItem, tipoDte: string) {
  const { precioUni, montoDescu, venta } = conIvaDentro(item);
  if (item.taxable === false)
    return { precioUni, montoDescu, ventaExenta: venta, ventaGravada: 0, ivaItem: 0 };
  if (tipoDte !== CREDITO_FISCAL) {
    const ivaItem = round2((venta * IVA_PORCENTAJE) / (100 + IVA_PORCENTAJE));
    return { precioUni, montoDescu, ventaExenta: 0, ventaGravada: venta, ivaItem };
  }
  // The discount is taken anew from the net price: the gross one's would be cents off.
  const precioNeto = round2((precioUni * 100) / (100 + IVA_PORCENTAJE));
  const neto = descontar(round2(item.quantity * precioNeto), item.discount);
  return {
    precioUni: precioNeto,
    montoDescu: neto.montoDescu,
    ventaExenta: 0,
    ventaGravada: neto.venta,
  };
}

const articulo = (item: DTERequestItem, tipoDte: string): Propio => ({
  tipoItem: item.taxable === false ? 2 : 1,
  descripcion: item.description,
  cantidad: item.quantity,
  uniMedida: OTRA_UNIDAD,
  tributos: calculateItemTributos(item, tipoDte),
  ...montosDeArticulo(item, tipoDte),
});

/**
 * Gallons times their price must give the amount. The calculator's four decimals do for a tank; a
 * lorry's load needs all eight that a line admits.
 */
function alGalon(galones: number, ventaGravada: number, precio = 0) {
  const cuadra = Math.abs(galones * precio - ventaGravada) < 0.005;
  const precioUni = cuadra ? precio : aOchoDecimales(ventaGravada / galones);
  return { precioUni, ventaGravada };
}

/** The pump's figures as they were calculated: they already add up to what was paid. */
export function combustible(item: DTERequestItem & CifrasDeCombustible, tipoDte: string): Propio {
  const comun = {
    tipoItem: 1,
    descripcion: item.description || 'Combustible',
    cantidad: item.gallons_input,
    uniMedida: GALON,
    montoDescu: 0,
    ventaExenta: 0,
    ivaItem: item.fuel_iva,
  };
  return tipoDte === CREDITO_FISCAL
    ? {
        ...comun,
        ...alGalon(item.gallons_input, item.fuel_ventas_gravadas ?? 0, item.fuel_base_precio),
        tributos: ['20', 'D1', 'C8'],
      }
    : {
        ...comun,
        ...alGalon(item.gallons_input, item.fuel_subtotal, item.fuel_pump_price),
        tributos: ['D1', 'C8'],
      };
}

export function buildCuerpoDocumento(items: DTERequestItem[], tipoDte: string): LineaDeVenta[] {
  const lineas = items.map((item, i): LineaDeVenta => {
    const propio = esCombustible(item) ? combustible(item, tipoDte) : articulo(item, tipoDte);
    return {
      numItem: i + 1,
      tipoItem: propio.tipoItem,
      numeroDocumento: null,
      codigo: null,
      codTributo: null,
      descripcion: propio.descripcion,
      cantidad: propio.cantidad,
      uniMedida: propio.uniMedida,
      precioUni: propio.precioUni,
      montoDescu: propio.montoDescu,
      ventaNoSuj: 0,
      ventaExenta: propio.ventaExenta,
      ventaGravada: propio.ventaGravada,
      tributos: propio.tributos,
      psv: 0,
      noGravado: 0,
      ...(tipoDte === FACTURA && { ivaItem: propio.ivaItem }),
    };
  });
  return conTributosAparte(lineas, items);
}

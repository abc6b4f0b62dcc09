import type {
  DocumentoLiquidado,
  DTERequest,
  DTERequestItem,
  RetencionDeLaSolicitud,
} from '@/lib/fiscal/documentos/solicitud';
import { esCombustible } from '@/lib/fiscal/precios/montosDelMotor';
import { round2 } from '@/lib/utils/dinero/round2';
import { CREDITO_FISCAL, combustible } from './buildCuerpoDocumento';
import { especificosDe, fueraDelPrecio, juntarEspecificos } from './especificos';
import { ivaSobre, lineaConDescuento, sumar } from './lineas';

/**
 * What each kind of document adds up to, apart from the two kinds of invoice. Drafts are totalled with
 * the same sums as documents, so nothing heavier than arithmetic is imported here.
 */

const sumarLineas = (items: readonly DTERequestItem[]) => {
  const lineas = items.map(lineaConDescuento);
  return {
    ventas: sumar(lineas.map(({ venta }) => venta)),
    descuentos: sumar(lineas.map(({ montoDescu }) => montoDescu)),
  };
};

/** Once, on the sum. A dispatch of fuel by itself keeps the pump's, so that its total is what was paid. */
export function ivaAparte(items: readonly DTERequestItem[], totalGravada: number): number {
  const [gravado, ...otros] = items.filter(({ taxable }) => taxable !== false);
  return gravado && otros.length === 0 && esCombustible(gravado)
    ? round2(gravado.fuel_iva)
    : ivaSobre(totalGravada);
}

const UNIDAD = 59;

/** A line of a note or a remission. What was sold exempt is credited exempt. */
export function lineaNeta(item: DTERequestItem) {
  if (esCombustible(item)) {
    const { cantidad, uniMedida, precioUni, ventaGravada } = combustible(item, CREDITO_FISCAL);
    const linea = { cantidad, uniMedida, precioUni, montoDescu: 0, ventaNoSuj: 0, ventaExenta: 0 };
    return { linea: { ...linea, ventaGravada }, especificos: especificosDe(item, 0, 0) };
  }
  const { precioUni, montoDescu, venta } = lineaConDescuento(item);
  const exenta = item.taxable === false;
  return {
    linea: {
      cantidad: item.quantity,
      uniMedida: UNIDAD,
      precioUni,
      montoDescu,
      ventaNoSuj: 0,
      ventaExenta: exenta ? venta : 0,
      ventaGravada: exenta ? 0 : venta,
    },
    especificos: especificosDe(item, exenta ? venta : round2(venta + ivaSobre(venta)), venta),
  };
}

/** Notes and remissions: prices are net, and the VAT is taken once, from their total. */
export function sumasNetas(items: readonly DTERequestItem[], retieneIva = false) {
  const netas = items.map(lineaNeta);
  // Once, at the end: a dispatch of fuel has fractions of a cent.
  const total = (campo: 'ventaExenta' | 'ventaGravada' | 'montoDescu') =>
    round2(netas.reduce((suma, { linea }) => suma + linea[campo], 0));
  const totalExenta = total('ventaExenta');
  const totalGravada = total('ventaGravada');
  const subTotalVentas = round2(totalExenta + totalGravada);
  const iva = ivaAparte(items, totalGravada);
  const especificos = juntarEspecificos(netas.flatMap((neta) => neta.especificos));
  const montoTotalOperacion = round2(subTotalVentas + iva + fueraDelPrecio(especificos));
  // From the same base as a Crédito fiscal, so that a note gives back what was withheld.
  const ivaRete = retieneIva && totalGravada > 0 ? round2(subTotalVentas * 0.01) : 0;
  return {
    totalExenta,
    totalGravada,
    subTotalVentas,
    descuentos: total('montoDescu'),
    iva,
    especificos,
    montoTotalOperacion,
    ivaRete,
    totalPagar: round2(montoTotalOperacion - ivaRete),
  };
}

export function sumasDeCompra(items: readonly DTERequestItem[], retieneRenta = false, tasa = 0.1) {
  const { ventas: totalCompra, descuentos } = sumarLineas(items);
  const reteRenta = retieneRenta ? round2(totalCompra * tasa) : 0;
  return { descuentos, totalCompra, reteRenta, totalPagar: round2(totalCompra - reteRenta) };
}

const BIENES = 1;
export const SERVICIOS = 2;
const AMBOS = 3;

/** A mixed export is declared as goods: only then customs data may go along. */
export function claseDeExportacion(elegida: unknown): number {
  const clase = Number(elegida) || BIENES;
  return clase === AMBOS ? BIENES : clase;
}

/** Only goods travel, so only they pay freight and insurance. */
export function sumasDeExportacion({ items, tipoItemExpor, flete, seguro }: DTERequest) {
  const { ventas: totalGravada, descuentos } = sumarLineas(items);
  const viaja = claseDeExportacion(tipoItemExpor) !== SERVICIOS;
  const gastos = {
    seguro: viaja ? round2(seguro || 0) : 0,
    flete: viaja ? round2(flete || 0) : 0,
  };
  const total = round2(totalGravada + gastos.seguro + gastos.flete);
  return { totalGravada, descuentos, ...gastos, total };
}

/** What may be given, by the authority's codes. */
export const DONACION = { dinero: 1, bienes: 2, servicios: 3 } as const;

/** Used goods count at their value less their depreciation, which is stated for the whole line. */
export function valorDonado(item: DTERequestItem) {
  const tipoDonacion = Number(item.tipo_donacion ?? item.tipoDonacion) || DONACION.dinero;
  const cantidad = Number(item.quantity) || 1;
  const valorUni = round2(item.unitPrice || 0);
  const depreciacion = tipoDonacion === DONACION.bienes ? round2(item.depreciacion || 0) : 0;
  const valor = round2(round2(cantidad * valorUni) - depreciacion);
  return { tipoDonacion, cantidad, valorUni, depreciacion, valor };
}

export const montosRetenidos = ({ montoSujetoGrav, ivaRetenido }: RetencionDeLaSolicitud) => ({
  base: round2(Number(montoSujetoGrav) || 0),
  retenido: round2(Number(ivaRetenido) || 0),
});

export function sumasDeLiquidados(documentos: readonly DocumentoLiquidado[]) {
  const suma = (
    campo: 'ventaNoSuj' | 'ventaExenta' | 'ventaGravada' | 'exportaciones' | 'ivaItem',
  ) => sumar(documentos.map((documento) => documento[campo] ?? 0));
  const ventas = {
    totalNoSuj: suma('ventaNoSuj'),
    totalExenta: suma('ventaExenta'),
    totalGravada: suma('ventaGravada'),
    exportacion: suma('exportaciones'),
  };
  const subTotalVentas = sumar([
    ventas.totalGravada,
    ventas.totalExenta,
    ventas.totalNoSuj,
    ventas.exportacion,
  ]);
  const iva = suma('ivaItem');
  const especificos = juntarEspecificos(documentos.flatMap((uno) => uno.especificos ?? []));
  const total = round2(subTotalVentas + iva + fueraDelPrecio(especificos));
  return { ...ventas, subTotalVentas, iva, especificos, total };
}

/*
 * Totals the lines of a sale into its summary: sums by kind, VAT, specific taxes, withholding,
 * tip, amount to pay and payments. The body's lines give the amounts, while the request's items
 * give the specific taxes, and the two are matched by position. The main fork is the document
 * type: a Crédito fiscal adds VAT on top of net lines, whereas otherwise VAT is already inside
 * them.
 */
import type { PagoDelResumen } from '@/lib/fiscal/documentos/documento';
import type { DTERequestItem, PagoDividido } from '@/lib/fiscal/documentos/solicitud';
import { totalNoGravadoDelCuerpo } from '@/lib/fiscal/precios/propina';
import { numeroALetras } from '@/lib/utils/dinero/numeroALetras';
import { round2 } from '@/lib/utils/dinero/round2';
import { CREDITO_FISCAL, conIvaDentro, FACTURA, type LineaDeVenta } from './buildCuerpoDocumento';
import { especificosDe, fueraDelPrecio, juntarEspecificos } from './especificos';
import { nombraElIva, tributosDelResumen } from './lineas';
import { pagoUnico, referenciaElectronicaDe, repartirPagos } from './pagos';
import { ivaAparte } from './sumas';

/**
 * All sale fields are optional, so a line may bring nothing but its noGravado.
 */
type LineaDelCuerpo = Partial<LineaDeVenta> & { noGravado: number };

/** Only a Factura's line holds its VAT. */
const sinIva = ({ ventaExenta = 0, ventaGravada = 0, ivaItem = 0 }: Partial<LineaDeVenta> = {}) =>
  round2(ventaExenta + ventaGravada - ivaItem);

/** The summary of a sale. Drafts are totalled with it too, so what is shown is what is issued. */
export function buildResumen(
  items: DTERequestItem[],
  cuerpo: LineaDelCuerpo[],
  condicionOperacion: number,
  tipoDte: string,
  formaDePago = '01',
  esGranContribuyente = false,
  observaciones: string | null = null,
  referencia: string | null = null,
  pagosDivididos: PagoDividido[] | null = null,
) {
  const esCredito = tipoDte === CREDITO_FISCAL;
  // Missing or non-numeric values count as 0, and rounding happens once, after the sum.
  const total = (campo: 'ventaNoSuj' | 'ventaExenta' | 'ventaGravada' | 'montoDescu' | 'ivaItem') =>
    round2(cuerpo.reduce((suma, linea) => suma + (Number(linea[campo]) || 0), 0));
  const totalNoSuj = total('ventaNoSuj');
  const totalExenta = total('ventaExenta');
  const totalGravada = total('ventaGravada');
  const subTotalVentas = round2(totalNoSuj + totalExenta + totalGravada);

  // On a credit, VAT is worked out on the taxed total, not summed by line. A taxed 88.50 gives
  // 11.51.
  const iva = esCredito ? ivaAparte(items, totalGravada) : total('ivaItem');
  // Item i must be line i of cuerpo; lines without an item, such as the tip, have to come after
  // them.
  const especificos = juntarEspecificos(
    items.flatMap((item, i) => especificosDe(item, conIvaDentro(item).venta, sinIva(cuerpo[i]))),
  );

  // A credit of 88.50 plus 11.51 comes to 100.01. A Factura of 100 stays at 100, as adding its VAT
  // would count it twice.
  const montoTotalOperacion = round2(
    subTotalVentas + (esCredito ? iva : 0) + fueraDelPrecio(especificos),
  );
  // The 1% is taken on the whole subtotal, exempt sales included, once something is taxed.
  const ivaRete =
    esCredito && esGranContribuyente && totalGravada > 0 ? round2(subTotalVentas * 0.01) : 0;
  const totalNoGravado = totalNoGravadoDelCuerpo(cuerpo);
  // The tip joins only here, so it is neither part of the operation nor subject to withholding.
  const totalPagar = round2(montoTotalOperacion - ivaRete + totalNoGravado);
  const pagos: PagoDelResumen[] = repartirPagos(pagosDivididos, totalPagar, condicionOperacion) ?? [
    pagoUnico(formaDePago, totalPagar, condicionOperacion, referencia),
  ];

  return {
    totalNoSuj,
    totalExenta,
    totalGravada,
    subTotalVentas,
    descuNoSuj: 0,
    descuExenta: 0,
    descuGravada: 0,
    porcentajeDescuento: 0,
    totalDescu: total('montoDescu'),
    tributos: tributosDelResumen(esCredito && nombraElIva(cuerpo), iva, especificos),
    subTotal: subTotalVentas,
    ivaRete,
    montoTotalOperacion,
    totalNoGravado,
    totalPagar,
    totalLetras: numeroALetras(totalPagar),
    saldoFavor: 0,
    condicionOperacion,
    pagos,
    numPagoElectronico: referenciaElectronicaDe(pagos),
    observaciones: observaciones || null,
    ...(esCredito && { ivaPerci: 0 }),
    ...(tipoDte === FACTURA && { totalIva: iva }),
  };
}

import { esCombustible, esHotel } from '@/lib/fiscal/precios/montosDelMotor';
import { totalNoGravadoDelCuerpo } from '@/lib/fiscal/precios/propina';
import {
  calcularTributosItem,
  getTributo,
  nombreOficial,
  type TributoDeLinea,
} from '@/lib/fiscal/precios/tributos';
import { numeroALetras } from '@/lib/utils/dinero/numeroALetras';
import { round2 } from '@/lib/utils/dinero/round2';
import { CREDITO_FISCAL, conIvaDentro, FACTURA, type LineaDeVenta } from './buildCuerpoDocumento';
import type { PagoDelResumen, TributoDelResumen } from './documento';
import { ivaSobre, sumar, tributoIva } from './lineas';
import { pagoUnico, referenciaElectronicaDe, repartirPagos } from './pagos';
import type { DTERequestItem, PagoDividido } from './solicitud';

/** What an item's specific taxes amount to; the calculators' lines bring theirs along. */
function tributosDe(item: DTERequestItem): TributoDeLinea[] {
  const elegidos = item.tributos_especificos ?? [];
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
  const { tributos, fallas } = calcularTributosItem(
    elegidos,
    item.quantity,
    conIvaDentro(item).venta,
  );
  if (fallas.length > 0)
    throw new Error(
      `No se puede emitir: ${fallas.map(({ motivo }) => motivo).join('; ')}. Revisa los tributos del producto «${item.description}» en Inventario.`,
    );
  return tributos;
}

function tributosEspecificos(items: DTERequestItem[]): TributoDelResumen[] {
  const porCodigo = new Map<string, TributoDelResumen>();
  for (const { codigo, descripcion, monto } of items.flatMap(tributosDe)) {
    const entrada = porCodigo.get(codigo);
    if (entrada) entrada.valor = round2(entrada.valor + monto);
    else porCodigo.set(codigo, { codigo, descripcion, valor: monto });
  }
  return [...porCodigo.values()];
}

type LineaDelCuerpo = Partial<LineaDeVenta> & { noGravado: number };

/** Once, on the sum. A dispatch of fuel by itself keeps the pump's, so that its total is what was paid. */
function ivaDelCredito(items: DTERequestItem[], totalGravada: number): number {
  const [gravado, ...otros] = items.filter(({ taxable }) => taxable !== false);
  return gravado && otros.length === 0 && esCombustible(gravado)
    ? round2(gravado.fuel_iva)
    : ivaSobre(totalGravada);
}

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
  const total = (campo: 'ventaNoSuj' | 'ventaExenta' | 'ventaGravada' | 'montoDescu' | 'ivaItem') =>
    round2(cuerpo.reduce((suma, linea) => suma + (Number(linea[campo]) || 0), 0));
  const totalNoSuj = total('ventaNoSuj');
  const totalExenta = total('ventaExenta');
  const totalGravada = total('ventaGravada');
  const subTotalVentas = round2(totalNoSuj + totalExenta + totalGravada);

  const iva = esCredito ? ivaDelCredito(items, totalGravada) : total('ivaItem');
  const especificos = tributosEspecificos(items);
  const fueraDelIva = sumar(
    especificos.filter(({ codigo }) => getTributo(codigo)?.exentoDeIva).map(({ valor }) => valor),
  );
  const tributos = esCredito && iva > 0 ? [tributoIva(iva), ...especificos] : especificos;

  const montoTotalOperacion = round2(subTotalVentas + (esCredito ? iva : 0) + fueraDelIva);
  const ivaRete =
    esCredito && esGranContribuyente && totalGravada > 0 ? round2(subTotalVentas * 0.01) : 0;
  const totalNoGravado = totalNoGravadoDelCuerpo(cuerpo);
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
    tributos: tributos.length > 0 ? tributos : null,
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

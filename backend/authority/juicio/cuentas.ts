import {
  cuadra,
  cuadraElTributo,
  cuadran,
  HOLGURA,
  IVA,
  suma,
  sumaDe,
  valorDeTributos,
} from './holgura';
import { hayRepetidos, type Json, type Objecion, objecion, tipoDe } from './Revision';

type Cuenta = (documento: Json) => Iterable<Objecion>;

export const VENTAS = ['ventaNoSuj', 'ventaExenta', 'ventaGravada'];
const DESCUENTOS_GLOBALES = ['descuNoSuj', 'descuExenta', 'descuGravada', 'descu'];
const DE_ALOJAMIENTO = ['01', '03', '04', '05', '06', '08', '17', '18'];
const DE_COMBUSTIBLE = [...DE_ALOJAMIENTO, '11'];
/** XIV, first section: the tributes that are charged on top, and the types that may. The others only inform. */
const SE_COBRA_EN: Record<string, string[]> = {
  '20': ['03', '04', '05', '06', '08', '17', '18'],
  C3: ['04', '08', '11', '17', '18'],
  '59': DE_ALOJAMIENTO,
  '71': DE_ALOJAMIENTO,
  D1: DE_COMBUSTIBLE,
  C8: DE_COMBUSTIBLE,
  D4: DE_COMBUSTIBLE,
  D5: DE_COMBUSTIBLE,
};
/** The third section: taxes that the price holds. */
const INFORMAN_EN = ['01', '03', '05', '06', '11', '18'];
const SE_COBRAN = Object.keys(SE_COBRA_EN);
/** Those of tourism and fuel: the VAT is counted by itself. */
export const ESPECIFICOS = SE_COBRAN.filter((codigo) => codigo !== '20' && codigo !== 'C3');
/** By the names that CAT-015 gives them: of the price without its VAT, or by the unit. */
const TASAS: Record<string, { delPrecio: number } | { porUnidad: number }> = {
  '59': { delPrecio: 0.05 },
  '71': { porUnidad: 7 },
  D1: { porUnidad: 0.2 },
  C8: { porUnidad: 0.1 },
};
/** XIV, second section: these are lines of their own, and bear VAT themselves. Two may also be charged on top. */
const EN_SU_LINEA = ['A8', '57', '90', 'A6', 'D4', 'D5'];
const SOLO_EN_SU_LINEA = EN_SU_LINEA.filter((codigo) => !SE_COBRAN.includes(codigo));
const OTROS_TRIBUTOS = 4;
const OTRA_UNIDAD = 99;
/** CAT-026. */
const DE_DINERO = 1;
const DE_BIENES = 2;
const CONTADO = 1;
const A_CREDITO = 2;
const EFECTIVO = '01';

const enLaLinea = (linea: Json, campo: string) => `cuerpoDocumento.${linea.numItem}.${campo}`;

/** XVIII: quantity times price, less the line's own discount. */
const lineas: Cuenta = function* ({ cuerpoDocumento }) {
  for (const [i, linea] of cuerpoDocumento.entries()) {
    if (linea.numItem !== i + 1)
      yield objecion(enLaLinea(linea, 'numItem'), 'NO ESTÁ EN SECUENCIA');
    const columna = [...VENTAS, 'compra'].find((campo) => linea[campo] > 0) ?? 'precioUni';
    yield* cuadra(
      enLaLinea(linea, columna),
      suma(linea, ...VENTAS, 'compra'),
      linea.cantidad * linea.precioUni - suma(linea, 'montoDescu'),
    );
  }
};

const columnas: Cuenta = ({ cuerpoDocumento: cuerpo, resumen }) =>
  cuadran('resumen', resumen, {
    totalNoSuj: sumaDe(cuerpo, 'ventaNoSuj'),
    totalExenta: sumaDe(cuerpo, 'ventaExenta'),
    totalGravada: sumaDe(cuerpo, 'ventaGravada'),
    totalCompra: sumaDe(cuerpo, 'compra'),
    totalCompraExcluidos: sumaDe(cuerpo, 'compra'),
    exportacion: sumaDe(cuerpo, 'exportaciones'),
    totalNoGravado: sumaDe(cuerpo, 'noGravado'),
    totalSeguro: sumaDe(cuerpo, 'seguro'),
    totalFlete: sumaDe(cuerpo, 'flete'),
    totalDescu: sumaDe(cuerpo, 'montoDescu') + suma(resumen, ...DESCUENTOS_GLOBALES),
  });

/** What the columns come to together, as the summary states them. */
const operaciones = (resumen: Json) =>
  suma(resumen, 'totalNoSuj', 'totalExenta', 'totalGravada') +
  suma(resumen, 'totalCompra', 'totalCompraExcluidos', 'exportacion');

/** From the columns to what is paid; each step from the stated one before it. */
const totales: Cuenta = ({ resumen }) => {
  const ventas = resumen.subTotalVentas ?? operaciones(resumen);
  const subTotal = ventas - suma(resumen, ...DESCUENTOS_GLOBALES);
  const operacion =
    (resumen.subTotal ?? subTotal) +
    valorDeTributos(resumen.tributos, SE_COBRAN) +
    suma(resumen, 'seguro', 'flete', 'totalSeguro', 'totalFlete');
  const total =
    (resumen.montoTotalOperacion ?? operacion) +
    suma(resumen, 'ivaPerci', 'totalNoGravado') -
    suma(resumen, 'ivaRete', 'reteRenta');
  return cuadran('resumen', resumen, {
    subTotalVentas: operaciones(resumen),
    subTotal,
    montoTotalOperacion: operacion,
    totalPagar: total,
    total,
  });
};

/** Net prices: 13 % once, on the taxed total. */
const ivaAparte: Cuenta = function* ({ cuerpoDocumento, resumen }) {
  for (const linea of cuerpoDocumento)
    if (suma(linea, ...VENTAS) > 0 && linea.ventaGravada > 0 !== !!linea.tributos?.includes('20'))
      yield objecion(enLaLinea(linea, 'tributos'), 'SÓLO UNA VENTA GRAVADA LLEVA EL TRIBUTO 20');
  yield* cuadraElTributo(
    resumen,
    '20',
    (resumen.totalGravada - suma(resumen, 'descuGravada')) * IVA,
  );
};

/** Prices with the VAT inside: each line states its own. */
const ivaIncluido: Cuenta = function* ({ cuerpoDocumento, resumen }) {
  const incluido = (monto: number) => (monto * IVA) / (1 + IVA);
  for (const linea of cuerpoDocumento)
    yield* cuadra(enLaLinea(linea, 'ivaItem'), linea.ivaItem, incluido(linea.ventaGravada));
  const totalIva = sumaDe(cuerpoDocumento, 'ivaItem') - incluido(suma(resumen, 'descuGravada'));
  yield* cuadran('resumen', resumen, { totalIva });
  yield* cuadraElTributo(resumen, '20', 0);
};

/** XIV: the summary names what the lines bear, each tribute once. */
const tributos: Cuenta = function* (documento) {
  const { cuerpoDocumento, resumen } = documento;
  const codigos: string[] = (resumen.tributos ?? []).map(({ codigo }: Json) => codigo);
  const enLineas = new Set<string>(cuerpoDocumento.flatMap((linea: Json) => linea.tributos ?? []));
  if (
    hayRepetidos(codigos) ||
    codigos.some((codigo) => !enLineas.has(codigo)) ||
    codigos.length < enLineas.size
  )
    yield objecion('resumen.tributos', 'NO CORRESPONDEN A LOS DEL CUERPO DEL DOCUMENTO');
  const tipo = tipoDe(documento)!;
  if ([...enLineas].some((codigo) => !(SE_COBRA_EN[codigo] ?? INFORMAN_EN).includes(tipo)))
    yield objecion('cuerpoDocumento.tributos', 'NO APLICA A ESTE TIPO DE DOCUMENTO');
  yield* cuadraElTributo(resumen, 'C3', 0);
};

/** Each line rounds its own. */
const tasas: Cuenta = function* ({ cuerpoDocumento, resumen }) {
  for (const [codigo, tasa] of Object.entries(TASAS)) {
    const suyas: Json[] = cuerpoDocumento.filter((linea: Json) => linea.tributos?.includes(codigo));
    const debido =
      'porUnidad' in tasa
        ? sumaDe(suyas, 'cantidad') * tasa.porUnidad
        : (sumaDe(suyas, ...VENTAS) - sumaDe(suyas, 'ivaItem')) * tasa.delPrecio;
    if (Math.abs(valorDeTributos(resumen.tributos, [codigo]) - debido) > HOLGURA * suyas.length)
      yield objecion(`resumen.tributos.${codigo}`, 'CALCULO INCORRECTO');
  }
};

/** XIII and XIV: what is no article has a line of its own, of a form of its own. */
const lineasAparte: Cuenta = function* ({ cuerpoDocumento }) {
  for (const linea of cuerpoDocumento) {
    const { codTributo, tipoItem, cantidad, uniMedida, precioUni, noGravado } = linea;
    const sola = cantidad === 1 && uniMedida === OTRA_UNIDAD && linea.montoDescu === 0;
    if (linea.tributos?.some((codigo: string) => SOLO_EN_SU_LINEA.includes(codigo)))
      yield objecion(
        enLaLinea(linea, 'tributos'),
        'ESE TRIBUTO SE DETALLA EN UN ÍTEM INDEPENDIENTE',
      );
    if ((tipoItem === OTROS_TRIBUTOS) !== EN_SU_LINEA.includes(codTributo) || (codTributo && !sola))
      yield objecion(enLaLinea(linea, 'codTributo'), 'NO CORRESPONDE AL ÍTEM');
    if (noGravado && !(sola && precioUni === 0 && suma(linea, ...VENTAS) === 0 && !linea.tributos))
      yield objecion(enLaLinea(linea, 'noGravado'), 'VA EN UN ÍTEM SIN PRECIO NI VENTAS');
  }
  if (sumaDe(cuerpoDocumento, 'noGravado') !== 0 && sumaDe(cuerpoDocumento, ...VENTAS) === 0)
    yield objecion('resumen.totalNoGravado', 'REQUIERE AL MENOS UNA VENTA');
};

/** XIX. */
const pagos: Cuenta = function* ({ resumen }) {
  const { pagos: formas, condicionOperacion, totalPagar, valorTotal } = resumen;
  if (formas)
    yield* cuadra('resumen.pagos.montoPago', sumaDe(formas, 'montoPago'), totalPagar ?? valorTotal);
  if (formas?.some((pago: Json) => pago.codigo === EFECTIVO && pago.referencia))
    yield objecion(
      'resumen.pagos.referencia',
      'DEBE SER NULL CUANDO SE PAGA EN BILLETES Y MONEDAS',
    );
  if (
    condicionOperacion === A_CREDITO &&
    !formas?.every((pago: Json) => pago.plazo && pago.periodo)
  )
    yield objecion('resumen.pagos.plazo', 'ES REQUERIDO CUANDO LA OPERACIÓN ES A CRÉDITO');
  if (condicionOperacion === CONTADO && formas?.some((pago: Json) => pago.plazo || pago.periodo))
    yield objecion('resumen.pagos.plazo', 'DEBE SER NULL CUANDO LA OPERACIÓN ES AL CONTADO');
};

/** CAT-006. The special cases have no rate of their own. */
const TASAS_DE_RETENCION: Record<string, number | null> = { '22': 0.01, C4: IVA, C9: null };

const retencion: Cuenta = function* ({ cuerpoDocumento, resumen }) {
  for (const linea of cuerpoDocumento) {
    const tasa = TASAS_DE_RETENCION[linea.codigoRetencionMH];
    if (tasa)
      yield* cuadra(
        enLaLinea(linea, 'ivaRetenido'),
        linea.ivaRetenido,
        linea.montoSujetoGrav * tasa,
      );
  }
  yield* cuadran('resumen', resumen, {
    totalSujetoRetencion: sumaDe(cuerpoDocumento, 'montoSujetoGrav'),
    totalIvaRetenido: sumaDe(cuerpoDocumento, 'ivaRetenido'),
  });
};

/** The VAT of settled documents is the one that each of them stated. */
const ivaLiquidado: Cuenta = ({ cuerpoDocumento, resumen }) =>
  cuadraElTributo(resumen, '20', sumaDe(cuerpoDocumento, 'ivaItem'));

const liquidacionContable: Cuenta = ({ cuerpoDocumento: cuerpo }) =>
  cuadran('cuerpoDocumento', cuerpo, {
    iva: cuerpo.montoSujetoPercepcion * IVA,
    ivaPercibido: cuerpo.montoSujetoPercepcion * 0.02,
    ivaComision: cuerpo.comision * IVA,
    liquidoApagar:
      cuerpo.valorOperaciones - suma(cuerpo, 'comision', 'ivaComision', 'ivaPercibido'),
  });

/** XX. */
const donacion: Cuenta = function* ({ cuerpoDocumento, resumen }) {
  for (const linea of cuerpoDocumento) {
    const { tipoDonacion, cantidad, valorUni, tipoDepreciacion, valor } = linea;
    if (tipoDonacion === DE_DINERO && cantidad !== 1)
      yield objecion(enLaLinea(linea, 'cantidad'), 'DEBE SER 1 CUANDO SE DONA EFECTIVO');
    if (tipoDonacion !== DE_BIENES && (linea.uniMedida !== OTRA_UNIDAD || tipoDepreciacion !== 0))
      yield objecion(
        enLaLinea(linea, 'tipoDonacion'),
        'SÓLO LOS BIENES TIENEN UNIDAD Y DEPRECIACIÓN',
      );
    yield* cuadra(enLaLinea(linea, 'valor'), valor, cantidad * valorUni - tipoDepreciacion);
  }
  yield* cuadran('resumen', resumen, { valorTotal: sumaDe(cuerpoDocumento, 'valor') });
};

/** Only what goes back of a Factura held VAT. */
const ivaRetornado: Cuenta = (evento) =>
  evento.documentoRelacionado[0].tipoDocumento === '01'
    ? ivaIncluido(evento)
    : cuadran('resumen', evento.resumen, { totalIva: 0 });

/** XVIII: what a note gives back of the VAT that its buyer withheld stands on its lines. */
const retenidoEnLineas: Cuenta = ({ cuerpoDocumento, resumen }) =>
  cuadran('resumen', resumen, { ivaRete: sumaDe(cuerpoDocumento, 'ivaRete') });

const DE_ARTICULOS = [lineas, columnas, totales];
const DE_VENTAS = [...DE_ARTICULOS, lineasAparte, tributos];
const NETAS = [...DE_VENTAS, ivaAparte];

const POR_TIPO: Record<string, Cuenta[]> = {
  '01': [...DE_VENTAS, ivaIncluido, tasas, pagos],
  '03': [...NETAS, tasas, pagos],
  '04': [...NETAS, tasas],
  '05': [...NETAS, tasas, retenidoEnLineas],
  '06': [...NETAS, tasas, retenidoEnLineas],
  '07': [retencion],
  '08': [columnas, totales, ivaLiquidado, tributos],
  '09': [liquidacionContable],
  '11': [...DE_VENTAS, pagos],
  '14': [...DE_ARTICULOS, pagos],
  '15': [donacion, pagos],
  '17': NETAS,
  '18': [...DE_VENTAS, ivaRetornado],
};

/** Adds a document or an event up again, and tells each figure that comes out differently. */
export const objecionesDeCalculo = (documento: Json): Objecion[] =>
  (POR_TIPO[tipoDe(documento) ?? ''] ?? []).flatMap((cuenta) => [...cuenta(documento)]);

/*
 * Holds, for each type of document, how its lines and its summary become printed columns, sums and
 * a total. Small builders turn field names into columns and sums, the shared columns are combined
 * into the list of each type, and `FORMAS` gathers the result by type code. Cells and sums are
 * functions, which run when `representar` hands them a line or the summary. The amounts are read
 * from the stored document and only formatted, never added up here.
 */
import { nombreDeUnidad } from '@/lib/fiscal/catalogos/unidadesDeMedida';
import { TIPO_DTE_LABELS } from '@/lib/fiscal/documentos/etiquetasDte';
import type { TipoDte } from '@/lib/fiscal/tiposDte';
import {
  cifra,
  conDecimales,
  fecha,
  monto,
  parcial,
  type Registro,
  resta,
  suma,
  texto,
} from './lectura';
import type { Columna, Suma } from './Representacion';

export interface ColumnaDelDte extends Columna {
  /**
   * Gives the finished text of the cell. `representar` also compares that text with '' and '0.00'
   * to drop optional columns, so a change of format here can bring empty columns back.
   */
  valor: (linea: Registro) => string;
  /** Left out where no line has anything in it. */
  opcional?: boolean;
  /** Field of the summary that adds it up. */
  pie?: string;
}

/** How a type is printed: who its two sides are, what it lists, and how it comes to its total. */
export interface Forma {
  papeles: [emisor: string, receptor: string];
  columnas: ColumnaDelDte[];
  sumas: (resumen: Registro) => Suma[];
  total: (resumen: Registro) => Suma;
}

/**
 * `mas` is spread last, so a column is plain text unless the caller names another class.
 */
const columna = (
  titulo: string,
  valor: (linea: Registro) => string,
  mas: Partial<ColumnaDelDte> = {},
): ColumnaDelDte => ({ titulo, valor, clase: 'texto', ...mas });

/**
 * Goes through `monto`, so a missing amount and a zero both read as the zero that `opcional` looks
 * for.
 */
const montos = (titulo: string, campo: string, mas: Partial<ColumnaDelDte> = {}): ColumnaDelDte =>
  columna(titulo, (linea) => monto(linea[campo]), { clase: 'cifra', ...mas });

const numero = columna('N.º', ({ numItem }) => texto(numItem), { clase: 'cifra', que: 'orden' });
const descripcion = columna('Descripción', (linea) => texto(linea.descripcion), {
  clase: 'descripcion',
});
/**
 * Keeps the decimals that a price really has, with two at least: 4.5 reads 4.50 and 0.1234 stays
 * 0.1234, where `monto` would round it.
 */
const precio = (titulo: string, campo = 'precioUni') =>
  columna(titulo, (linea) => conDecimales(linea[campo], 2), { clase: 'cifra', que: 'precio' });
/**
 * Type '15' takes the code column out of this list by its title, 'Código', so renaming that title
 * here would bring the column back there.
 */
const articulo: ColumnaDelDte[] = [
  numero,
  columna('Cant.', ({ cantidad }) => conDecimales(cantidad, 0), {
    clase: 'cifra',
    que: 'cantidad',
  }),
  columna('Unidad', ({ uniMedida }) => nombreDeUnidad(uniMedida), { que: 'unidad' }),
  columna('Código', ({ codigo }) => texto(codigo), { opcional: true }),
  descripcion,
];
/**
 * Optional columns vanish when no line fills them. Those with a `pie` further down stay even when
 * they are all zeros, since their sums are printed below them.
 */
const descuento = montos('Descuento', 'montoDescu', { opcional: true });
const noAfecto = montos('No afecto', 'noGravado', { opcional: true });
const noSujetas = montos('No sujetas', 'ventaNoSuj', { pie: 'totalNoSuj' });
const exentas = montos('Exentas', 'ventaExenta', { pie: 'totalExenta' });
const gravadas = montos('Gravadas', 'ventaGravada', { pie: 'totalGravada' });
/**
 * A type code without a label is printed as it is, so the reader still sees which document is
 * meant.
 */
const documento: ColumnaDelDte[] = [
  columna('Documento', ({ tipoDte }) => TIPO_DTE_LABELS[texto(tipoDte)] ?? texto(tipoDte), {
    que: 'asunto',
  }),
  columna('Número', ({ numeroDocumento }) => texto(numeroDocumento), { clase: 'descripcion' }),
  columna('Fecha', ({ fechaEmision }) => fecha(fechaEmision)),
];

/**
 * The summary may hold null in place of a list when there are no taxes; that gives no rows.
 */
const tributos = ({ tributos: suyos }: Registro): Suma[] =>
  Array.isArray(suyos) ? suyos.map((t) => suma(texto(t.descripcion), t.valor)) : [];

/** From the lines to the operation's total, the same way for sales, notes and remissions. */
const operacion = (r: Registro): Suma[] => [
  parcial('Suma de operaciones', r.subTotalVentas),
  ...('descuGravada' in r
    ? [
        resta('Descuento a ventas no sujetas', r.descuNoSuj),
        resta('Descuento a ventas exentas', r.descuExenta),
        resta('Descuento a ventas gravadas', r.descuGravada),
        parcial('Subtotal', r.subTotal),
      ]
    : []),
  ...tributos(r),
];
/**
 * Most types print this among their sums, where it is a step on the way. Type '04' uses it as its
 * total, and there it still carries `esParcial`.
 */
const totalDeLaOperacion = (r: Registro) =>
  parcial('Monto total de la operación', r.montoTotalOperacion);

const aPagar = (r: Registro): Suma => suma('Total a pagar', r.totalPagar);
/**
 * For sums that would only raise questions at zero. The ones built with `suma` or `resta` directly
 * are printed anyway, with `esCero` set.
 */
const siHay = (nombre: string, valor: unknown): Suma[] =>
  cifra(valor) === 0 ? [] : [suma(nombre, valor)];

/**
 * Leaves `sumas` out of the type so that each sale has to bring its own; the compiler refuses an
 * entry that forgets them.
 */
const deVenta: Omit<Forma, 'sumas'> = {
  papeles: ['Emisor', 'Receptor'],
  columnas: [...articulo, precio('Precio'), descuento, noAfecto, noSujetas, exentas, gravadas],
  total: aPagar,
};

const nota: Forma = {
  ...deVenta,
  columnas: [
    ...deVenta.columnas,
    montos('IVA percibido', 'ivaPerci', { opcional: true }),
    montos('IVA retenido', 'ivaRete', { opcional: true }),
  ],
  // Charges and withholdings come after the operation's total because they change what is paid,
  // not what was sold. `resta` puts the minus sign: 1.5 withheld reads −1.50.
  sumas: (r) => [
    ...operacion(r),
    totalDeLaOperacion(r),
    suma('IVA percibido', r.ivaPerci),
    ...siHay('IVA 13 %', r.totalIva),
    resta('IVA retenido', r.ivaRete),
    suma('Otros montos no afectos', r.totalNoGravado),
  ],
};

/**
 * The record is keyed by `TipoDte`, so a new type does not compile until it has a form here.
 */
export const FORMAS: Readonly<Record<TipoDte, Forma>> = {
  '01': {
    ...deVenta,
    // The tax comes last and as included: it is already inside the prices, so it is told and not
    // added. Type '03' has no such row.
    sumas: (r) => [
      ...operacion(r),
      totalDeLaOperacion(r),
      resta('IVA retenido', r.ivaRete),
      suma('Otros montos no afectos', r.totalNoGravado),
      ...siHay('Saldo a favor', r.saldoFavor),
      suma('IVA incluido', r.totalIva),
    ],
  },
  '03': {
    ...deVenta,
    sumas: (r) => [
      ...operacion(r),
      totalDeLaOperacion(r),
      suma('IVA percibido', r.ivaPerci),
      resta('IVA retenido', r.ivaRete),
      suma('Otros montos no afectos', r.totalNoGravado),
      ...siHay('Saldo a favor', r.saldoFavor),
    ],
  },
  '04': { ...deVenta, sumas: operacion, total: totalDeLaOperacion },
  '05': nota,
  '06': nota,
  '07': {
    papeles: ['Agente de retención', 'Sujeto de retención'],
    columnas: [
      numero,
      ...documento,
      columna('Descripción', (linea) => texto(linea.descripcion)),
      montos('Monto sujeto', 'montoSujetoGrav', { pie: 'totalSujetoRetencion' }),
      montos('IVA retenido', 'ivaRetenido', { pie: 'totalIvaRetenido' }),
    ],
    // The total of this type is the tax withheld, not the amount of the operations, so that amount
    // is marked as partial.
    sumas: (r) => [
      parcial('Monto sujeto a retención', r.totalSujetoRetencion),
      suma('IVA generado 13 %', r.totalIva),
    ],
    total: (r) => suma('Total de IVA retenido', r.totalIvaRetenido),
  },
  '08': {
    papeles: ['Comisionista', 'Mandante'],
    columnas: [
      numero,
      ...documento,
      montos('Exportación', 'exportaciones', { pie: 'exportacion' }),
      noSujetas,
      exentas,
      gravadas,
      montos('IVA', 'ivaItem'),
    ],
    // Lists its rows by itself, because `operacion` would also look for the discounts of a sale.
    sumas: (r) => [
      parcial('Suma de operaciones', r.subTotalVentas),
      ...tributos(r),
      parcial('Monto total de la operación', r.montoTotalOperacion),
      suma('IVA percibido', r.ivaPerci),
    ],
    total: (r) => suma('Total', r.total),
  },
  // Its body is one record: `representar` lists that as concepts.
  '09': {
    papeles: ['Agente perceptor', 'Afiliado'],
    columnas: [],
    // Goes from the value of the operations down to what the affiliate receives; only the three
    // rows with a minus sign are taken off. The rate keeps its own decimals: 5 gives "Comisión 5
    // %" and 2.5 gives "Comisión 2.5 %".
    sumas: (r) => [
      parcial('Valor de las operaciones', r.valorOperaciones),
      suma('No sujeto a percepción', r.montoSinPercepcion),
      parcial('Subtotal', r.subTotal),
      suma('IVA de las operaciones', r.iva),
      suma('Sujeto a percepción, sin IVA', r.montoSujetoPercepcion),
      resta('IVA percibido 2 %', r.ivaPercibido),
      resta(`Comisión ${conDecimales(r.porcentComision, 0)} %`, r.comision),
      resta('IVA de la comisión', r.ivaComision),
    ],
    total: (r) => suma('Líquido a pagar', r.liquidoApagar),
  },
  '11': {
    papeles: ['Exportador', 'Receptor'],
    columnas: [...articulo, precio('Precio'), descuento, noAfecto, gravadas],
    // Insurance and freight stand before the operation's total because they are part of it.
    sumas: (r) => [
      parcial('Operaciones gravadas', r.totalGravada),
      // Of its lines: the sum above is already net of them.
      ...siHay('Descuentos ya aplicados', r.totalDescu),
      ...tributos(r),
      suma('Seguro', r.seguro),
      suma('Flete', r.flete),
      parcial('Monto total de la operación', r.montoTotalOperacion),
      suma('Otros montos no afectos', r.totalNoGravado),
      ...siHay('Transferencias no onerosas', r.totalNoOnerosas),
    ],
    total: aPagar,
  },
  '14': {
    papeles: ['Emisor', 'Sujeto excluido'],
    columnas: [
      ...articulo,
      precio('Precio'),
      descuento,
      montos('Compra', 'compra', { pie: 'subTotal' }),
    ],
    // The discount goes between the two sums it links: 100.00 of purchases and 5.00 off come to a
    // subtotal of 95.00, which is also the foot of the purchase column.
    sumas: (r) => [
      parcial('Total de operaciones', r.totalCompra),
      resta('Descuentos', r.descu),
      parcial('Subtotal', r.subTotal),
      resta('Retención de renta', r.reteRenta),
    ],
    total: aPagar,
  },
  '15': {
    papeles: ['Donatario', 'Donante'],
    columnas: [
      ...articulo.filter(({ titulo }) => titulo !== 'Código'),
      montos('Depreciación', 'tipoDepreciacion', { opcional: true }),
      precio('Valor', 'valorUni'),
      montos('Donado', 'valor', { pie: 'valorTotal' }),
    ],
    // A donation has nothing between its lines and its total.
    sumas: () => [],
    total: (r) => suma('Total de la donación', r.valorTotal),
  },
};

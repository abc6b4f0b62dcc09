/** The figures of a stored document, in dollars: its lines, its totals, what is left to return. */
import { round2 } from '@/lib/utils/dinero/round2';
import { vaEnElPrecio } from '../precios/tributos';
import { fichaDte } from '../tiposDte';
import { TIPO_DTE_LABELS } from './etiquetasDte';
import { cifra, lista, type Registro, registro, texto } from './lectura';

export interface FilaConCifras {
  document_type: string;
  dte_json: { cuerpoDocumento?: unknown; resumen?: unknown } | null;
  /** The lines as they were asked for. */
  items: unknown;
  subtotal: number;
  iva: number;
  total: number;
}

export interface LineaDelDocumento {
  /** Its place in the document, which a return names; a draft has none. */
  numItem: number | null;
  descripcion: string;
  cantidad: number;
  precio: number;
  descuento: { porciento: number; monto: number } | null;
  /** Of a retention: the amount that it was withheld from. */
  base: number | null;
  monto: number;
}

export interface RenglonDeTotales {
  concepto: string;
  monto: number;
  /** How it counts in the total to pay; 0 only informs. */
  signo: 1 | -1 | 0;
  destacado?: boolean;
}

const sumar = (montos: number[]): number => round2(montos.reduce((suma, monto) => suma + monto, 0));

/** Each type states what a line came to under names of its own. */
const MONTOS_DE_LINEA = [
  'ventaGravada',
  'ventaExenta',
  'ventaNoSuj',
  'exportaciones',
  'compra',
  'valor',
  'ivaRetenido',
];

/** A tip stands among the lines, and outside the operation. */
const esNoAfecta = (linea: Registro): boolean =>
  cifra(linea.noGravado) !== 0 && MONTOS_DE_LINEA.every((campo) => !cifra(linea[campo]));

function descripcionDe(linea: Registro): string {
  const liquidado = TIPO_DTE_LABELS[texto(linea.tipoDte)];
  const referido = liquidado && `${liquidado} ${texto(linea.numeroDocumento)}`.trim();
  return texto(linea.description ?? linea.descripcion) || referido || 'Artículo';
}

function lineaDe(linea: Registro, pedida: Registro = linea): LineaDelDocumento {
  const propios = MONTOS_DE_LINEA.filter((campo) => linea[campo] != null);
  const propio =
    linea.total ?? (propios.length ? sumar(propios.map((c) => cifra(linea[c]))) : null);
  const cantidad = cifra(linea.quantity ?? linea.cantidad ?? 1);
  const precio = cifra(
    linea.price ?? linea.unitPrice ?? linea.precioUni ?? linea.valorUni ?? propio,
  );
  const bruto = cantidad * precio;
  const rebaja = round2(cifra(linea.montoDescu ?? (bruto * cifra(linea.discount)) / 100));
  return {
    numItem: cifra(linea.numItem) || null,
    descripcion: descripcionDe(linea),
    cantidad,
    precio,
    descuento:
      rebaja > 0
        ? { porciento: cifra(pedida.discount) || round2((rebaja * 100) / bruto), monto: rebaja }
        : null,
    base: linea.montoSujetoGrav == null ? null : cifra(linea.montoSujetoGrav),
    monto: propio === null ? round2(bruto - rebaja) : cifra(propio),
  };
}

/** As the document states them; a draft without one has only those that were asked for. */
export function lineasDelDocumento({
  dte_json,
  items,
}: Pick<FilaConCifras, 'dte_json' | 'items'>): LineaDelDocumento[] {
  const pedidas = lista(items);
  if (!dte_json?.cuerpoDocumento) return pedidas.map((linea) => lineaDe(linea));
  return lista(dte_json.cuerpoDocumento).flatMap((linea, i) =>
    esNoAfecta(linea) ? [] : [lineaDe(linea, pedidas[i])],
  );
}

type ConTotal = { dte_json: { resumen?: unknown } | null; total?: number };

/** A purchase states no such total: what it cost, before any tax was withheld, stands under its own name. */
export function totalDeLaOperacion({ dte_json, total }: ConTotal): number {
  const r = registro(dte_json?.resumen);
  const compra = r.totalCompra == null ? null : (r.subTotal ?? r.totalCompra);
  return cifra(r.montoTotalOperacion ?? compra ?? r.totalPagar ?? total);
}

/** What changes hands: withholdings and tips part it from the operation's total. */
export function totalAPagar(fila: ConTotal): number {
  const { totalPagar } = registro(fila.dte_json?.resumen);
  return typeof totalPagar === 'number' ? totalPagar : totalDeLaOperacion(fila);
}

/** What a return event took back, by its summary. */
export const montoDelRetorno = (resumen: unknown): number =>
  cifra(registro(resumen).montoTotalOperacion);

export function saldoDeRetornos(fila: ConTotal, montos: number[]) {
  const operacion = totalDeLaOperacion(fila);
  const retornado = sumar(montos);
  const queda = Math.max(0, round2(operacion - retornado));
  return { operacion, retornado, queda, completo: montos.length > 0 && queda === 0 };
}

const IVA: Partial<Record<string, Omit<RenglonDeTotales, 'monto'>>> = {
  '01': { concepto: 'IVA 13% incluido', signo: 0 },
  '11': { concepto: 'IVA · exonerado', signo: 0 },
  '14': { concepto: 'IVA · exento', signo: 0 },
};

const siHay = (signo: 1 | -1, concepto: string, valor: unknown): RenglonDeTotales[] =>
  cifra(valor) > 0
    ? [{ concepto: `${signo > 0 ? '+' : '−'} ${concepto}`, monto: cifra(valor), signo }]
    : [];

function tributoDe({ codigo, descripcion, valor }: Registro): RenglonDeTotales {
  const nombre = texto(descripcion ?? codigo) || 'Tributo';
  return vaEnElPrecio(texto(codigo))
    ? { concepto: `${nombre} (ya incluido)`, monto: cifra(valor), signo: 0 }
    : { concepto: `+ ${nombre}`, monto: cifra(valor), signo: 1 };
}

/** What leads from the lines to the total to pay: whoever adds it up arrives there. */
export function totalesDelDocumento(fila: FilaConCifras): RenglonDeTotales[] {
  const { document_type: tipo, dte_json } = fila;
  if (!dte_json?.resumen) {
    const montos = lineasDelDocumento(fila).map(({ monto }) => monto);
    const resto = montos.length ? round2(fila.total - sumar(montos)) : 0;
    return [
      ...siHay(1, 'Impuestos y otros cargos', resto),
      ...siHay(-1, 'Retenciones y ajustes', -resto),
    ];
  }
  const r = registro(dte_json.resumen);
  if (fichaDte(tipo)?.detalle === 'retenciones')
    return [
      { concepto: 'Monto sujeto a retención', monto: fila.subtotal, signo: 0 },
      { concepto: 'Total retenido', monto: fila.total, signo: 1 },
    ];
  const operacion = totalDeLaOperacion(fila);
  const aparte = round2(totalAPagar(fila) - operacion) !== 0;
  return [
    {
      concepto: 'Subtotal',
      monto: cifra(r.subTotalVentas ?? r.subTotal ?? fila.subtotal),
      signo: 1,
    },
    { ...(IVA[tipo] ?? { concepto: 'IVA 13%', signo: 1 }), monto: fila.iva },
    ...siHay(1, 'Flete', r.flete),
    ...siHay(1, 'Seguro', r.seguro),
    ...lista(r.tributos)
      .filter(({ codigo }) => codigo !== '20')
      .map(tributoDe),
    ...(aparte
      ? [
          {
            concepto: 'Total de la operación',
            monto: operacion,
            signo: 0,
            destacado: true,
          } as const,
        ]
      : []),
    // Older versions of the schemas end these two names in a 1.
    ...siHay(1, 'IVA percibido 1%', r.ivaPerci ?? r.ivaPerci1),
    ...siHay(-1, 'IVA retenido 1%', r.ivaRete ?? r.ivaRete1),
    ...siHay(-1, 'Retención de renta', r.reteRenta),
    ...lista(dte_json.cuerpoDocumento).flatMap((linea) =>
      siHay(1, descripcionDe(linea), linea.noGravado),
    ),
  ];
}

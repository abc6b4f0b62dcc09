import type { Leida } from '../api/filas';
import { destinoDe, etiquetaDe } from '../fiscal/catalogos/formasDePago';
import { extraerIVA } from '../fiscal/documentos/documentoFSV';
import { comoNumero } from '../utils/comoNumero';
import { formatCurrency } from '../utils/dinero/formatCurrency';
import { round2 } from '../utils/dinero/round2';
import { sumarMontos } from '../utils/dinero/sumarMontos';
import { contar } from '../utils/texto/contar';
import { agruparMontos } from './agruparMontos';
import { avisosDeCoexistencia, type SistemaDeRegistro } from './coexistencia';
import { porVenta } from './porVenta';
import { type RangoDelDia, rangoDelDia } from './rangoDelDia';

export const COLUMNAS_DEL_RECIBO = 'correlativo, total, anulado_at, correlative_authorization_id';
type Recibo = Partial<Leida<'fsv_documentos', typeof COLUMNAS_DEL_RECIBO>>;

interface Mes {
  fsv?: readonly Recibo[];
  /** Payments that name no tax document, without the drawer's movements. */
  cobros?: readonly Partial<
    Leida<'payments', 'id, amount, payment_method, venta_id, fsv_documento_id'>
  >[];
}

export type ResumenEOE = ReturnType<typeof resumirEOE>;

/** What a month used of one authorised range. */
interface TramoDelLibro extends RangoDelDia {
  cantidad: number;
  totalBruto: number;
  baseGravada: number;
}

const vigentesDe = (recibos: readonly Recibo[]) => recibos.filter(({ anulado_at }) => !anulado_at);
const brutoDe = (recibos: readonly Recibo[]) =>
  sumarMontos(vigentesDe(recibos), (recibo) => recibo.total);

/** Between two ranges lie numbers that nobody issued: each is declared apart. */
function tramosDelLibro(fsv: readonly Recibo[]): TramoDelLibro[] {
  const porRango = new Map<string | null, Recibo[]>();
  for (const recibo of fsv) {
    const { correlative_authorization_id: rango = null } = recibo;
    porRango.set(rango, [...(porRango.get(rango) ?? []), recibo]);
  }
  const tramos = [...porRango.values()]
    .map((recibos) => ({
      ...rangoDelDia(recibos.map(({ correlativo }) => correlativo)),
      cantidad: vigentesDe(recibos).length,
      totalBruto: brutoDe(recibos),
    }))
    .sort((uno, otro) => (uno.desde ?? 0) - (otro.desde ?? 0));
  // Split as they add up, so that the parts come to the month's own base.
  let bruto = 0;
  return tramos.map((tramo) => {
    const antes = extraerIVA(bruto).gravada;
    bruto = round2(bruto + tramo.totalBruto);
    return { ...tramo, baseGravada: round2(extraerIVA(bruto).gravada - antes) };
  });
}

/** A month's book of simplified invoices as it is declared. A voided one keeps its number in the range. */
export function resumirEOE({ fsv = [], cobros = [] }: Mes) {
  const { total, gravada, iva } = extraerIVA(brutoDe(fsv));
  const cubiertos = cobros
    .filter(({ fsv_documento_id }) => fsv_documento_id)
    .map((cobro) => ({
      codigo: (cobro.payment_method ?? '').trim(),
      monto: comoNumero(cobro.amount),
    }));
  const sueltos = cobros.filter(({ fsv_documento_id }) => !fsv_documento_id);
  return {
    rango: rangoDelDia(fsv.map(({ correlativo }) => correlativo)),
    tramos: tramosDelLibro(fsv),
    cantidad: vigentesDe(fsv).length,
    totalBruto: total,
    baseGravada: gravada,
    iva,
    porMetodo: agruparMontos(cubiertos, ({ codigo }) => codigo)
      .filter(({ monto }) => monto > 0)
      .map(({ primera: { codigo }, monto }) => ({
        codigo,
        etiqueta: etiquetaDe(codigo),
        destino: destinoDe(codigo),
        monto,
      })),
    sinDocumento: {
      cuantos: porVenta(sueltos).length,
      monto: sumarMontos(sueltos, ({ amount }) => amount),
    },
  };
}

/** What the owner should know before a month is declared. */
export function revisionAntesDeDeclarar(
  { cantidad, sinDocumento, tramos }: ResumenEOE,
  sistemas?: readonly SistemaDeRegistro[],
): string[] {
  const avisos = avisosDeCoexistencia(sistemas);
  if (cantidad === 0)
    return [
      ...avisos,
      'No hay Facturas Simplificadas en el libro de este mes. No hay nada que declarar.',
    ];
  if (sinDocumento.cuantos > 0)
    avisos.push(
      `Hay ${formatCurrency(sinDocumento.monto)} cobrados en ${contar(sinDocumento.cuantos, 'operación', 'operaciones')} sin comprobante. No entran en esta declaración — emitilos antes o quedan sin respaldo.`,
    );
  for (const { desde, hasta, huecos, abarcados, emitidos } of tramos)
    if (huecos.length > 0)
      avisos.push(
        `El rango ${desde}–${hasta} abarca ${abarcados} correlativos pero sólo hay ${emitidos} documentos. Al MH se le declara el rango completo.`,
      );
  return avisos;
}

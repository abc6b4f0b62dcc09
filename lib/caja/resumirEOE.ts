import type { Leida } from '../api/filas';
import { destinoDe, etiquetaDe } from '../fiscal/catalogos/formasDePago';
import { extraerIVA } from '../fiscal/documentos/documentoFSV';
import { comoNumero } from '../utils/comoNumero';
import { montoLlano } from '../utils/dinero/formatCurrency';
import { sumarMontos } from '../utils/dinero/sumarMontos';
import { contar } from '../utils/texto/contar';
import { agruparMontos } from './agruparMontos';
import { avisosDeCoexistencia, type SistemaDeRegistro } from './coexistencia';
import { rangoDelDia } from './rangoDelDia';

interface Mes {
  fsv?: readonly Partial<Leida<'fsv_documentos', 'correlativo, total, anulado_at'>>[];
  /** Payments that name no tax document, without the drawer's movements. */
  cobros?: readonly Partial<Leida<'payments', 'amount, payment_method, fsv_documento_id'>>[];
}

export type ResumenEOE = ReturnType<typeof resumirEOE>;

/** A month's book of simplified invoices as it is declared. A voided one keeps its number in the range. */
export function resumirEOE({ fsv = [], cobros = [] }: Mes) {
  const vigentes = fsv.filter(({ anulado_at }) => !anulado_at);
  const { total, gravada, iva } = extraerIVA(sumarMontos(vigentes, (recibo) => recibo.total));
  const cubiertos = cobros
    .filter(({ fsv_documento_id }) => fsv_documento_id)
    .map((cobro) => ({
      codigo: (cobro.payment_method ?? '').trim(),
      monto: comoNumero(cobro.amount),
    }));
  const sueltos = cobros.filter(({ fsv_documento_id }) => !fsv_documento_id);
  return {
    rango: rangoDelDia(fsv.map(({ correlativo }) => correlativo)),
    cantidad: vigentes.length,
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
    sinDocumento: { cuantos: sueltos.length, monto: sumarMontos(sueltos, ({ amount }) => amount) },
  };
}

/** What the owner should know before a month is declared. */
export function revisionAntesDeDeclarar(
  { cantidad, sinDocumento, rango }: ResumenEOE,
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
      `Hay ${montoLlano(sinDocumento.monto)} cobrados en ${contar(sinDocumento.cuantos, 'operación', 'operaciones')} sin comprobante. No entran en esta declaración — emitilos antes o quedan sin respaldo.`,
    );
  if (rango.huecos.length > 0)
    avisos.push(
      `El rango ${rango.desde}–${rango.hasta} abarca ${rango.abarcados} correlativos pero sólo hay ${rango.emitidos} documentos. Al MH se le declara el rango completo.`,
    );
  return avisos;
}

import type { Empresa } from '@/lib/api/filas';
import type { DocumentoDte } from '@/lib/fiscal/documentos/documento';
import { compuertaDeEsquema } from '@/validation/compuertaDeEsquema';
import { generateNumeroControl, segmentoDe } from './builders/numeroControl';
import { conIdentificacion } from './builders/prepararDocumento';
import { nextDteNumber } from './nextDteNumber';
import { FalloDeEmision } from './resultados';
import type { FilaDte } from './servidor';

/**
 * Gives a document that passed every check its number, and proves it once more. The number comes from
 * the very series that it names, and takes the place of the one that the row has. Nothing is written:
 * whoever asked stores the document in one go.
 */
export async function numerar(
  documento: DocumentoDte,
  identidad: Empresa,
  fila: Pick<FilaDte, 'id' | 'control_number' | 'solicitud'>,
  siNoHay: string,
): Promise<DocumentoDte> {
  const { tipoDte } = documento.identificacion;
  const segmento = segmentoDe(identidad);
  const venta = fila.solicitud?.cierre?.venta ?? fila.id;
  const numero = await nextDteNumber(
    identidad.id,
    segmento,
    `${venta} ${fila.control_number ?? (venta === fila.id ? '' : fila.id)}`,
  );
  if (!numero.ok)
    throw numero.yaPagada
      ? new FalloDeEmision(numero.motivo, { yaSalio: true })
      : new FalloDeEmision(`${siNoHay} Motivo: ${numero.motivo}`);
  const numerado = conIdentificacion(documento, {
    numeroControl: generateNumeroControl(tipoDte, segmento, numero.correlativo),
  });
  compuertaDeEsquema(tipoDte, numerado, `DTE ${tipoDte}`);
  return numerado;
}

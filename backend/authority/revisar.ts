/*
 * Holds checks for documents, contingency reports, invalidations and returns, to be run on content
 * whose form is already known to be right. Each gives back the first refusal it meets, ready to be
 * sent, or null when it has none, so the order of the tests decides which reason the sender reads.
 * They weigh time limits and what is remembered of the same sender.
 */
import type { DocumentoGuardado } from '@/backend/functions/_comun/eventos/documentoGuardado';
import { plazoVencido } from '@/backend/functions/_comun/eventos/plazos';
import type { Consultable } from '@/backend/server/base';
import type { RespuestaDelMH } from '@/lib/fiscal/documentos/respuestaDelMH';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import { round2 } from '@/lib/utils/dinero/round2';
import { informeDe, numeroTomado, type Remitente, recordar, relacionadosCon } from './memoria';
import { rechazo } from './respuestas';

/** The reasons for which the authority refuses what has the right form. Null: none. */

type Objecion = RespuestaDelMH | null;
export type Revision = (
  tx: Consultable,
  de: Remitente,
  // biome-ignore lint/suspicious/noExplicitAny: its schema was checked before.
  recibido: any,
) => Promise<Objecion>;

const HORA_MS = 3_600_000;
const no = (campo: string, texto: string) => rechazo('020', `[${campo}] ${texto}`);

/**
 * Callers pass the time of receipt, so the term is not counted from the date the document bears.
 */
const vencido = (documento: DocumentoGuardado, recibido: string) =>
  plazoVencido(
    documento.identificacion.tipoDte,
    recibido,
    documento.emisor.codActividad,
    new Date(),
  );

export const revisarDocumento: Revision = async (tx, de, { identificacion }) => {
  const { codigoGeneracion, numeroControl, fecEmi, tipoOperacion } = identificacion;
  if (await numeroTomado(tx, de, numeroControl, fecEmi))
    return rechazo('004', '[identificacion.numeroControl] YA EXISTE UN REGISTRO CON ESE VALOR');
  // Only operation type 2 goes on: such a document must already be named in an accepted
  // contingency report of its sender.
  if (tipoOperacion !== 2) return null;
  const informe = await informeDe(tx, de, codigoGeneracion);
  if (!informe)
    return no('identificacion.codigoGeneracion', 'NO FUE INFORMADO EN UN EVENTO DE CONTINGENCIA');
  if (informe.documento.motivo.tipoContingencia !== identificacion.tipoContingencia)
    return no('identificacion.tipoContingencia', 'NO ES EL DEL EVENTO DE CONTINGENCIA');
  // Counted from the receipt of the newest report that names the document, so a later accepted
  // report opens a new span. A report received on Monday at 10:00 serves until Thursday at 10:00.
  return Date.now() - Date.parse(informe.recibido_en) > 72 * HORA_MS
    ? no('identificacion.codigoGeneracion', 'SE TRANSMITIÓ DESPUÉS DE 72 HORAS DE INFORMADO')
    : null;
};

export const revisarContingencia: Revision = async (_tx, _de, { motivo, detalleDTE }) => {
  // Day and hour come without a zone; the fixed offset makes them one moment wherever the server
  // runs. An end at 20:00:00 is 02:00 UTC of the next day, and the 24 hours run from there.
  const fin = Date.parse(`${motivo.fFin}T${motivo.hFin}-06:00`);
  if (Date.now() - fin > 24 * HORA_MS)
    return no('motivo.fFin', 'EL EVENTO SE TRANSMITE HASTA 24 HORAS DESPUÉS DE LA CONTINGENCIA');
  if (motivo.tipoContingencia === 5 && !motivo.motivoContingencia)
    return no('motivo.motivoContingencia', 'ES REQUERIDO CUANDO EL TIPO ES 5');
  // Finds the first listed type that isn't admitted; a type without a ficha counts as not
  // admitted.
  const ajeno = detalleDTE.find(
    ({ tipoDoc }: { tipoDoc: string }) => !fichaDte(tipoDoc)?.admiteContingencia,
  );
  return ajeno ? no('detalleDTE.tipoDoc', `EL TIPO ${ajeno.tipoDoc} NO ADMITE CONTINGENCIA`) : null;
};

export const revisarInvalidacion: Revision = async (tx, de, evento) => {
  const { codigoGeneracion, selloRecibido, tipoDte } = evento.documento;
  const recordado = await recordar(tx, de, codigoGeneracion);
  // One answer covers a code that is unknown, rejected or already annulled, and a seal that isn't
  // the stored one.
  if (recordado?.estado !== 'aceptado' || recordado.sello !== selloRecibido)
    return no('documento.codigoGeneracion', 'NO EXISTE UN DOCUMENTO VIGENTE CON ESE VALOR');
  const documento = recordado.documento as DocumentoGuardado;
  if (vencido(documento, recordado.recibido_en))
    return no('documento.selloRecibido', 'EL PLAZO PARA INVALIDAR VENCIÓ');
  const { fecEmi } = documento.identificacion;
  // A factura may be invalidated under a later date than its own. For the other types, and for one
  // without a ficha, the event has to bear the document's date.
  if (!fichaDte(tipoDte)?.esFactura && evento.identificacion.fecEmi !== fecEmi)
    return no('identificacion.fecEmi', 'DEBE SER LA FECHA DE GENERACIÓN DEL DOCUMENTO');
  // Only accepted rows are counted, so once the document or event that names this one is annulled,
  // it no longer stands in the way.
  return (await relacionadosCon(tx, de, codigoGeneracion)).length > 0
    ? no('documento.codigoGeneracion', 'ESTÁ RELACIONADO CON OTRO DOCUMENTO O EVENTO VIGENTE')
    : null;
};

export const revisarRetorno: Revision = async (tx, de, evento) => {
  for (const { codigoGeneracion } of evento.documentoRelacionado) {
    const recordado = await recordar(tx, de, codigoGeneracion);
    const documento = recordado?.documento as DocumentoGuardado | undefined;
    // The loop stops at the first related document that fails; those after it are not looked up.
    if (recordado?.estado !== 'aceptado' || !documento)
      return no('documentoRelacionado.codigoGeneracion', 'NO EXISTE UN DOCUMENTO VIGENTE');
    if (!fichaDte(documento.identificacion.tipoDte)?.esFactura)
      return no('documentoRelacionado.tipoDocumento', 'NO ADMITE EVENTO DE RETORNO');
    if (vencido(documento, recordado.recibido_en))
      return no('documentoRelacionado.fechaEmision', 'EL PLAZO PARA EL RETORNO VENCIÓ');
    const anteriores = await relacionadosCon(tx, de, codigoGeneracion);
    const devuelto = anteriores
      .filter((otro) => otro.documento.identificacion.tipoEvento === '18')
      .reduce((suma, otro) => suma + otro.documento.resumen.montoTotalOperacion, 0);
    const { montoTotalOperacion, totalPagar = 0 } = documento.resumen ?? {};
    if (round2(devuelto + evento.resumen.montoTotalOperacion) > (montoTotalOperacion ?? totalPagar))
      return no('resumen.montoTotalOperacion', 'SUPERA EL VALOR DEL DOCUMENTO');
  }
  return null;
};

/**
 * Finds no objection whatever it is given, for use where a Revision is required and nothing is
 * left to check.
 */
export const sinMasReglas: Revision = async () => null;

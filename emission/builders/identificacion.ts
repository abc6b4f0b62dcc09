/*
 * Builds the identification section from the document type, the environment and one instant, from
 * which both date and time are read. Types without a known record get version 1 and the
 * contingency keys.
 */
import type { Identificacion } from '@/lib/fiscal/documentos/documento';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import { relojSV } from '@/lib/utils/fechas/diaSV';

const CON_FUSION = ['05', '06', '08'];

/** First section of every document. Whoever hands it over in contingency stamps it afterwards. */
export function identificacionDe(
  tipoDte: string,
  solicitud: Pick<DTERequest, 'ambiente'>,
  codigoGeneracion: string,
  numeroControl: string,
  ahora: Date,
): Identificacion {
  const ficha = fichaDte(tipoDte);
  // The shifted clock makes the ISO text read as local time: 2026-03-01T03:30Z gives 2026-02-28
  // and 21:30:00.
  const reloj = relojSV(ahora)!.toISOString();
  return {
    version: ficha?.version ?? 1,
    ambiente: solicitud.ambiente || '00',
    tipoDte,
    numeroControl,
    codigoGeneracion,
    tipoModelo: 1,
    tipoOperacion: 1,
    ...((ficha?.admiteContingencia ?? true) && { tipoContingencia: null, motivoContin: null }),
    fecEmi: reloj.slice(0, 10),
    horEmi: reloj.slice(11, 19),
    tipoMoneda: 'USD',
    ...(CON_FUSION.includes(tipoDte) && { fusion: null }),
  };
}

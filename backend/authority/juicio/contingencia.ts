/*
 * Judges an interruption of service twice: first the event that reports it, then each document
 * handed over late because of it. The second generator fetches the stored event through informeDe
 * and holds the document against it, so the event has to be on record before its documents arrive.
 * Both read the period through periodoDe and grant the same half hour of clock difference at its
 * edges, but none on the limits of 24 and 72 hours.
 */
import { informeDe } from '../memoria';
import { HORA_MS, instanteDe } from './calendario';
import { hayRepetidos, type Json, objecion, type Revision, tipoDe } from './Revision';

/** VIII. */
const ADMITEN_CONTINGENCIA = ['01', '03', '04', '05', '06', '07', '11', '14', '18'];
const DIFERIDO = 2;
const OTRO_MOTIVO = 5;
/** The issuer's clocks are not the authority's. */
const DESAJUSTE_MS = HORA_MS / 2;

const periodoDe = ({ fInicio, hInicio, fFin, hFin }: Json) => ({
  inicio: instanteDe(fInicio, hInicio),
  fin: instanteDe(fFin, hFin),
});

export const revisarContingencia: Revision = function* (_tx, _de, { motivo, detalleDTE }) {
  const { inicio, fin } = periodoDe(motivo);
  if (fin < inicio) yield objecion('motivo.fFin', 'ES ANTERIOR AL INICIO DE LA CONTINGENCIA');
  // By the authority's clock at 10:00, an end stated as 10:20 passes and one stated as 10:31 does
  // not.
  if (fin > Date.now() + DESAJUSTE_MS)
    yield objecion('motivo.fFin', 'LA CONTINGENCIA NO HA TERMINADO');
  if (Date.now() - fin > 24 * HORA_MS)
    yield objecion(
      'motivo.fFin',
      'EL EVENTO SE TRANSMITE HASTA 24 HORAS DESPUÉS DE LA CONTINGENCIA',
    );
  if (motivo.tipoContingencia === OTRO_MOTIVO && !motivo.motivoContingencia)
    yield objecion('motivo.motivoContingencia', 'ES REQUERIDO CUANDO EL TIPO ES 5');
  if (hayRepetidos(detalleDTE.map(({ codigoGeneracion }: Json) => codigoGeneracion)))
    yield objecion('detalleDTE.codigoGeneracion', 'ESTÁ REPETIDO');
  const ajeno = detalleDTE.find(({ tipoDoc }: Json) => !ADMITEN_CONTINGENCIA.includes(tipoDoc));
  if (ajeno)
    yield objecion('detalleDTE.tipoDoc', `EL TIPO ${ajeno.tipoDoc} NO ADMITE CONTINGENCIA`);
};

/** What was handed over without its seal comes after its report, and as that told it. */
export const revisarDiferido: Revision = async function* (tx, de, documento) {
  const { codigoGeneracion, tipoModelo, tipoOperacion, tipoContingencia, motivoContin } =
    documento.identificacion;
  const no = (campo: string, texto: string) => objecion(`identificacion.${campo}`, texto);
  // The two codes go in step, 1 with 1 and 2 with 2.
  if (tipoModelo !== tipoOperacion) yield no('tipoModelo', 'NO CORRESPONDE AL TIPO DE TRANSMISIÓN');
  if (tipoOperacion !== DIFERIDO) {
    if (tipoContingencia) yield no('tipoContingencia', 'NO APLICA EN TRANSMISIÓN NORMAL');
    return;
  }
  if (tipoContingencia === OTRO_MOTIVO && !motivoContin)
    yield no('motivoContin', 'ES REQUERIDO CUANDO EL TIPO ES 5');
  const informe = await informeDe(tx, de, codigoGeneracion);
  // Yields the objection and ends there, since all that follows reads the report.
  if (!informe)
    return yield no('codigoGeneracion', 'NO FUE INFORMADO EN UN EVENTO DE CONTINGENCIA');
  const { motivo, detalleDTE } = informe.documento;
  if (motivo.tipoContingencia !== tipoContingencia)
    yield no('tipoContingencia', 'NO ES EL DEL EVENTO DE CONTINGENCIA');
  // The result is read without a check, so informeDe must return a report that lists this very
  // code.
  const informado = detalleDTE.find((uno: Json) => uno.codigoGeneracion === codigoGeneracion);
  if (informado.tipoDoc !== tipoDe(documento))
    yield no('tipoDte', 'NO ES EL INFORMADO EN EL EVENTO DE CONTINGENCIA');
  const { inicio, fin } = periodoDe(motivo);
  const generado = instanteDe(documento.identificacion.fecEmi, documento.identificacion.horEmi);
  // A contingency from 08:00 to 10:00 admits documents generated from 07:30 to 10:30.
  if (generado < inicio - DESAJUSTE_MS || generado > fin + DESAJUSTE_MS)
    yield no('fecEmi', 'ESTÁ FUERA DEL PERÍODO DE LA CONTINGENCIA');
  // Counted from when the report was received, not from the end of the contingency.
  if (Date.now() - Date.parse(informe.recibido_en) > 72 * HORA_MS)
    yield no('codigoGeneracion', 'SE TRANSMITIÓ DESPUÉS DE 72 HORAS DE INFORMADO');
};

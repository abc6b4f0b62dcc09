import type { Empresa } from '@/lib/api/filas';
import { CONTINGENCIA } from '@/lib/fiscal/catalogos/contingencia';
import type { DocumentoDte } from '@/lib/fiscal/documentos/documento';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { codigoWasRejectReason } from '@/lib/fiscal/numeracion/numeroOcupado';
import { compuertaDeEsquema } from '@/validation/compuertaDeEsquema';
import { buildDteJsonForType } from './builders/buildDteJsonForType';
import { columnasDeLaSolicitud, columnasDelDocumento } from './builders/fila';
import { identificacionDe } from './builders/identificacion';
import {
  type ContingenciaAbierta,
  conIdentificacion,
  enContingencia,
} from './builders/prepararDocumento';
import { conFechaAlDia } from './conFechaAlDia';
import { generateMHUUID } from './generateMHUUID';
import { leerEmisor } from './leerEmisor';
import { numerar } from './numerar';
import { FalloDeEmision } from './resultados';
import { cambiarDte, type FilaDte, leerContingencia, leerDte } from './servidor';

/** Makes the document that takes the stored one's place, with the codes it is given. */
type Armar = (
  identidad: Empresa,
  codigoGeneracion: string,
  numeroControl: string,
  ahora: Date,
) => Promise<DocumentoDte>;

async function causaDe(fila: FilaDte): Promise<ContingenciaAbierta> {
  const evento = fila.contingency_event_id && (await leerContingencia(fila.contingency_event_id));
  return evento || { tipo_contingencia: fila.tipo_contingencia ?? CONTINGENCIA.emisor };
}

/**
 * What the client took along stays of that moment, however late it is mended: it lies within the
 * contingency that was reported, a later one doesn't.
 */
async function comoSeEntrego(documento: DocumentoDte, fila: FilaDte): Promise<DocumentoDte> {
  const { fecEmi, horEmi } = (fila.dte_json ?? documento).identificacion;
  return enContingencia(conIdentificacion(documento, { fecEmi, horEmi }), await causaDe(fila));
}

/** Numbers begin anew each year, so last year's would be in the way of a later document. */
const esDeOtroAnio = (fila: FilaDte, { identificacion }: DocumentoDte): boolean =>
  fila.emission_date?.slice(0, 4) !== identificacion.fecEmi.slice(0, 4);

/**
 * Puts another document into a row that the authority has not accepted, with a code and a number of
 * its own when the refusal was about those. All of it is made and proven in memory, then written once:
 * whatever fails before leaves the row as it was.
 */
const reescribir = (
  fila: FilaDte,
  armar: Armar,
  etiqueta: string,
  siNoHayNumero: string,
  columnas: object = {},
): Promise<FilaDte> =>
  conFechaAlDia(async () => {
    const { identidad, ahora } = await leerEmisor(
      fila.company_id,
      fila.location_id,
      fila.environment,
    );
    const estabanTomados = fila.status === 'rejected' && codigoWasRejectReason(fila.mh_response);
    const codigo = estabanTomados ? generateMHUUID() : fila.generation_code!;
    const armado = await armar(identidad, codigo, fila.control_number!, ahora);
    const documento = fila.is_contingency ? await comoSeEntrego(armado, fila) : armado;
    compuertaDeEsquema(fila.document_type, documento, `DTE ${fila.document_type} (${etiqueta})`);
    const definitivo =
      estabanTomados || esDeOtroAnio(fila, documento)
        ? await numerar(documento, identidad, fila, siNoHayNumero)
        : documento;
    const reescrita =
      (await cambiarDte(fila, {
        ...columnas,
        ...columnasDelDocumento(definitivo),
        environment: fila.environment,
        status: 'draft',
        signature: null,
      })) ??
      // Another phone was faster, and there is only one document: its own.
      (await leerDte(fila.id, fila.company_id));
    if (!reescrita) throw new FalloDeEmision('El documento ya no está. Revisa Mis facturas.');
    return reescrita;
  });

/** The document of corrected data. */
export const corregir = (fila: FilaDte, solicitud: DTERequest): Promise<FilaDte> => {
  const propia = {
    ...solicitud,
    documentType: fila.document_type,
    ambiente: fila.environment ?? undefined,
  };
  return reescribir(
    fila,
    (identidad, codigo, numero, ahora) =>
      buildDteJsonForType(fila.document_type, propia, identidad, codigo, numero, ahora),
    'corrección',
    'No se pudo tomar un número correlativo nuevo para el documento corregido. No se envió nada.',
    columnasDeLaSolicitud(propia),
  );
};

const SIN_NUMERO_AL_REENVIAR =
  'No se pudo tomar un número correlativo nuevo para reenviar el documento corregido. No se cambió nada.';

/**
 * The refused document once more: its lines and sums as they stand, its moment and its issuer as of
 * today, because the refusal may have been about the company's data.
 */
export const renovar = (fila: FilaDte, guardado: DocumentoDte): Promise<FilaDte> =>
  reescribir(
    fila,
    async (identidad, codigo, numero, ahora) => {
      const tipo = fila.document_type;
      const ambiente = fila.environment ?? undefined;
      const deHoy =
        fila.solicitud &&
        (await buildDteJsonForType(
          tipo,
          { ...fila.solicitud, ambiente },
          identidad,
          codigo,
          numero,
          ahora,
        ));
      return {
        ...guardado,
        identificacion: identificacionDe(tipo, { ambiente }, codigo, numero, ahora),
        emisor: deHoy ? deHoy.emisor : guardado.emisor,
        // A donation names its issuer's resolution here.
        ...(deHoy?.otrosDocumentos && { otrosDocumentos: deHoy.otrosDocumentos }),
      };
    },
    'reintento',
    SIN_NUMERO_AL_REENVIAR,
  );

const llevaEstampa = ({ identificacion }: DocumentoDte): boolean => {
  const { tipoModelo, tipoOperacion, tipoContingencia, motivoContin } = identificacion;
  return (
    tipoModelo === 2 &&
    tipoOperacion === 2 &&
    Number.isInteger(tipoContingencia) &&
    (tipoContingencia === CONTINGENCIA.otra) === !!motivoContin
  );
};

/** A contingency document that does not say so, or not why, gets that from its event. */
export const estampar = async (fila: FilaDte, guardado: DocumentoDte): Promise<FilaDte> =>
  fila.is_contingency && fila.status === 'draft' && !llevaEstampa(guardado)
    ? reescribir(fila, async () => guardado, 'reintento', SIN_NUMERO_AL_REENVIAR)
    : fila;

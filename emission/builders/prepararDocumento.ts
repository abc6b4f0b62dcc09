import type {
  DocumentoDte,
  IdentidadDeEmpresa,
  Identificacion,
} from '@/lib/fiscal/documentos/documento';
import { estampaDeContingencia } from '@/lib/fiscal/documentos/entregaSinSello';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { compuertaDeEsquema } from '@/validation/compuertaDeEsquema';
import { validateDraft } from '@/validation/validateDraft';
import { buildDteJsonForType } from './buildDteJsonForType';
import { totalDelDocumento } from './fila';
import { CORRELATIVO_PENDIENTE, generateNumeroControl, segmentoDe } from './numeroControl';

/** The issuer as a document states it, with the codes that its number is made of. */
export interface EmisorDelDocumento extends IdentidadDeEmpresa {
  cod_establecimiento_mh?: string | null;
  cod_punto_venta_mh?: string | null;
}

/** The event under which documents go out without their seal. */
export interface ContingenciaAbierta {
  tipo_contingencia: number;
  motivo_contingencia?: string | null;
}

export const conIdentificacion = (
  documento: DocumentoDte,
  cambios: Partial<Identificacion>,
): DocumentoDte => ({
  ...documento,
  identificacion: { ...documento.identificacion, ...cambios },
});

export const enContingencia = (
  documento: DocumentoDte,
  { tipo_contingencia, motivo_contingencia }: ContingenciaAbierta,
): DocumentoDte =>
  conIdentificacion(documento, estampaDeContingencia(tipo_contingencia, motivo_contingencia));

/** The draft rules read a request through the names of the wizard's draft. */
const faltasDelBorrador = (
  solicitud: DTERequest,
  documento: DocumentoDte,
  emisorNit?: string | null,
) =>
  validateDraft(
    {
      document_type: solicitud.documentType,
      total: totalDelDocumento(documento),
      client_name: solicitud.clientName,
      client_tipo_documento: solicitud.clientTipoDocumento,
      client_nit: solicitud.clientNit,
      client_dui: solicitud.clientDui,
      client_nrc: solicitud.clientNrc,
      client_cod_actividad: solicitud.clientCodActividad,
      client_desc_actividad: solicitud.clientDescActividad,
      client_departamento: solicitud.clientDepartamento,
      client_municipio: solicitud.clientMunicipio,
      client_distrito: solicitud.clientDistritoName || solicitud.clientDistrito,
      client_direccion: solicitud.clientDireccion,
      venta_tercero: solicitud.ventaTercero,
      payment_method: solicitud.paymentMethod,
      pagos_divididos: solicitud.pagos,
      items: solicitud.items?.map(({ description, quantity, unitPrice }) => ({
        description,
        quantity,
        price: unitPrice,
      })),
    },
    { emisorNit },
  );

/**
 * A new document that has passed every check and lacks only its number, so that none is spent on
 * one that the authority would refuse. Throws the sentence that says what is wrong.
 */
export async function prepararDocumento(
  solicitud: DTERequest,
  emisor: EmisorDelDocumento,
  codigoGeneracion: string,
  contingencia: ContingenciaAbierta | null,
  ahora = new Date(),
): Promise<DocumentoDte> {
  const tipo = solicitud.documentType;
  const numero = generateNumeroControl(tipo, segmentoDe(emisor), CORRELATIVO_PENDIENTE);
  const armado = await buildDteJsonForType(
    tipo,
    solicitud,
    emisor,
    codigoGeneracion,
    numero,
    ahora,
  );
  const documento = contingencia ? enContingencia(armado, contingencia) : armado;
  compuertaDeEsquema(tipo, documento, `DTE ${tipo}`);
  const faltas = faltasDelBorrador(solicitud, documento, emisor.nit);
  if (faltas.length > 0) throw new ErrorDeBorrador(faltas.map(({ message }) => message));
  return documento;
}

/** The draft rules found something that the schema admits and the authority refuses. */
export class ErrorDeBorrador extends Error {
  override readonly name = 'ErrorDeBorrador';
  constructor(readonly faltas: string[]) {
    super(
      `El documento no cumple las reglas del Ministerio de Hacienda y no se envió (no se gastó ningún número de la secuencia):\n\n${faltas.map((falta) => `• ${falta}`).join('\n')}`,
    );
  }
}

import type { DocumentoDte, IdentidadDeEmpresa } from '@/lib/fiscal/documentos/documento';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { esTipoDte, type TipoDte } from '@/lib/fiscal/tiposDte';
import { buildDTEJson } from './buildDTEJson';
import { buildDTEJsonCD } from './buildDTEJsonCD';
import { buildDTEJsonCL } from './buildDTEJsonCL';
import { buildDTEJsonCR } from './buildDTEJsonCR';
import { buildDTEJsonDCL } from './buildDTEJsonDCL';
import { buildDTEJsonFEX } from './buildDTEJsonFEX';
import { buildDTEJsonFSE } from './buildDTEJsonFSE';
import { buildDTEJsonNCND } from './buildDTEJsonNCND';
import { buildDTEJsonNR } from './buildDTEJsonNR';

/**
 * What every builder is: it asks nobody, and throws only for what it cannot write, with the whole
 * Spanish sentence for the user. The rest is judged by the schema gate.
 */
export type ConstructorDte = (
  solicitud: DTERequest,
  empresa: IdentidadDeEmpresa,
  codigoGeneracion: string,
  numeroControl: string,
  ahora?: Date,
) => DocumentoDte;

const CONSTRUCTORES: Record<TipoDte, ConstructorDte> = {
  '01': buildDTEJson,
  '03': buildDTEJson,
  '04': buildDTEJsonNR,
  '05': buildDTEJsonNCND,
  '06': buildDTEJsonNCND,
  '07': buildDTEJsonCR,
  '08': buildDTEJsonCL,
  '09': buildDTEJsonDCL,
  '11': buildDTEJsonFEX,
  '14': buildDTEJsonFSE,
  '15': buildDTEJsonCD,
};

/** Builds a document of the given type, whatever type the request names. A refusal rejects. */
export async function buildDteJsonForType(
  tipoDte: string,
  solicitud: DTERequest,
  empresa: IdentidadDeEmpresa,
  codigoGeneracion: string,
  numeroControl: string,
  ahora?: Date,
): Promise<DocumentoDte> {
  const construir = esTipoDte(tipoDte) ? CONSTRUCTORES[tipoDte] : buildDTEJson;
  return construir(
    { ...solicitud, documentType: tipoDte },
    empresa,
    codigoGeneracion,
    numeroControl,
    ahora,
  );
}

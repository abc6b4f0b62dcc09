import {
  limpiarSinTruncar,
  TIPO_DOC_DUI,
  TIPO_DOC_NIT,
} from '@/lib/fiscal/catalogos/documentosDeIdentidad';
import type { DTERequest, Tercero } from '@/lib/fiscal/documentos/solicitud';
import { sinGuiones } from '@/lib/utils/texto/sinGuiones';

/** Digits only for a NIT or DUI, no blanks for any other document. */
export const normalizeNumDocumento = limpiarSinTruncar;

/** For the documents that say which kind of identity the receptor shows. */
export function identidadDelReceptor(solicitud: DTERequest) {
  const tipoDocumento = solicitud.clientTipoDocumento || TIPO_DOC_NIT;
  const numero = tipoDocumento === TIPO_DOC_DUI ? solicitud.clientDui : solicitud.clientNit;
  return {
    tipoDocumento,
    numDocumento: normalizeNumDocumento(tipoDocumento, numero),
    nrc: tipoDocumento === TIPO_DOC_NIT ? sinGuiones(solicitud.clientNrc) || null : null,
  };
}

/** A sale on behalf of somebody else; without a name there is none. */
export function buildVentaTercero(tercero: Tercero | null | undefined) {
  const nombre = tercero?.nombre?.trim();
  if (!tercero || !nombre) return null;
  return {
    nit: sinGuiones(tercero.nit) || null,
    nombre: nombre.slice(0, 250),
    codDomiciliado: tercero.codDomiciliado ?? 1,
  };
}

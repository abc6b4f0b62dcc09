import { TIPO_DOC_DUI, TIPO_DOC_NIT } from '@/lib/fiscal/catalogos/documentosDeIdentidad';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { MONTO_LEGAL_FE } from '@/lib/fiscal/montoLegal';
import { sinGuiones } from '@/lib/utils/texto/sinGuiones';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { normalizeNumDocumento } from './receptor';

const LARGO_MINIMO = 9;

/** The document that the request names, else a NIT before a DUI; an empty number when none serves. */
function identidadDelComprador({ clientTipoDocumento, clientNit, clientDui }: DTERequest) {
  const nombrado = clientTipoDocumento || TIPO_DOC_NIT;
  if (nombrado !== TIPO_DOC_NIT && nombrado !== TIPO_DOC_DUI) {
    const numDocumento = normalizeNumDocumento(nombrado, clientNit);
    if (numDocumento) return { tipoDocumento: nombrado, numDocumento };
  }
  const [tipoDocumento, numero] =
    sinGuiones(clientNit).length >= LARGO_MINIMO
      ? [TIPO_DOC_NIT, clientNit]
      : [TIPO_DOC_DUI, sinGuiones(clientDui).length >= LARGO_MINIMO ? clientDui : ''];
  return { tipoDocumento, numDocumento: normalizeNumDocumento(tipoDocumento, numero) };
}

/**
 * The buyer of a Factura, or null for a small sale. From the legal amount on the buyer is always
 * written, so that the schema gate refuses one without a number; a discount that takes the total
 * below it keeps a buyer who can be identified and asks nothing of the others.
 */
export function receptorDeFactura(solicitud: DTERequest, sinDescuentos: number, aPagar: number) {
  const identidad = identidadDelComprador(solicitud);
  const exigido = aPagar >= MONTO_LEGAL_FE;
  const cabe = sinDescuentos >= MONTO_LEGAL_FE && identidad.numDocumento !== '';
  if (!exigido && !cabe) return null;
  return {
    ...identidad,
    nombre: solicitud.clientName ?? null,
    nrc: sinGuiones(solicitud.clientNrc) || null,
    codActividad: solicitud.clientCodActividad || null,
    descActividad: solicitud.clientDescActividad || null,
    direccion: null,
    telefono: solicitud.clientPhone || null,
    correo: textoONull(solicitud.clientEmail),
  };
}

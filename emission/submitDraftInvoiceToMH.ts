import { estadoDelCertificado, leerCertificado } from '@/lib/api/certificado';
import { compuertaDeEsquema } from '@/validation/compuertaDeEsquema';
import { concluir } from './concluir';
import { emitir } from './createAndSubmitInvoice';
import type { EmissionResult } from './EmissionResult';
import { noSellado } from './entregar';
import { firmar } from './firmar';
import { leerEmisor } from './leerEmisor';
import { estampar, renovar } from './reescribir';
import { comoResultado, FalloDeEmision, fallaAl, resultadoDe, SESION_CERRADA } from './resultados';
import { type FilaDte, haySesion, leerDte } from './servidor';
import { transmitir } from './transmitir';
import { unaVez } from './unaVez';

async function certificadoPara(companyId: string): Promise<string> {
  const certificado = await leerCertificado(companyId).catch((error) => {
    throw fallaAl('No se pudo leer el certificado', error);
  });
  const { isValid, message } = estadoDelCertificado(certificado, Date.now());
  if (!certificado || !isValid) throw new FalloDeEmision(message);
  return certificado.id;
}

/** A draft saved before it could be signed is issued as a new document, from the request it keeps. */
async function emitirGuardado(fila: FilaDte, ambiente: string | undefined) {
  if (!fila.solicitud)
    throw new FalloDeEmision(
      'Este borrador no guarda los datos que Hacienda exige. Crea el documento de nuevo.',
    );
  if (!ambiente) throw new FalloDeEmision('Elige primero el ambiente de Hacienda en Ajustes.');
  return emitir(fila.id, {
    ...fila.solicitud,
    dteId: fila.id,
    companyId: fila.company_id,
    certificateId: await certificadoPara(fila.company_id),
    ambiente,
  });
}

async function reenviar(
  id: string,
  companyId: string,
  ambiente: string | undefined,
): Promise<EmissionResult> {
  if (!(await haySesion())) throw new FalloDeEmision(SESION_CERRADA);
  const fila = await leerDte(id, companyId).catch((error) => {
    throw fallaAl('No se pudo leer el documento', error);
  });
  if (!fila) throw new FalloDeEmision('No encontramos ese documento.');
  if (fila.status === 'accepted') return resultadoDe(fila)!;
  if (!['draft', 'transitorio', 'rejected'].includes(fila.status))
    throw new FalloDeEmision(
      'Este documento ya no se puede enviar. Ábrelo de nuevo para ver cómo quedó.',
    );
  const delDocumento = fila.environment ?? ambiente;
  if (!fila.control_number || !fila.dte_json) return emitirGuardado(fila, delDocumento);

  const lista =
    fila.status === 'rejected'
      ? await renovar(fila, fila.dte_json)
      : await estampar(fila, fila.dte_json);
  if (lista === fila) {
    await leerEmisor(companyId, null, delDocumento);
    compuertaDeEsquema(fila.document_type, fila.dte_json, `DTE ${fila.document_type} (reintento)`);
  }
  const firmada = lista.signature ? lista : await firmar(lista, await certificadoPara(companyId));
  if (firmada.status === 'accepted') return resultadoDe(firmada)!;
  const envio = await transmitir(firmada);
  if (!envio.sellado) return noSellado(firmada, envio.fallo);
  // What got through may be an earlier try, from before the document was changed.
  const salio = (await leerDte(id, companyId).catch(() => null)) ?? firmada;
  const resultado = resultadoDe(salio) ?? envio.sellado;
  return fila.solicitud ? concluir(resultado, salio, fila.solicitud, salio) : resultado;
}

/**
 * Sends a stored document that the authority has not accepted yet: as it stands, renewed after a
 * refusal, or issued for the first time when it was only saved. Never throws, and never decides on a
 * contingency: what cannot be sent now stays as it is.
 */
export const submitDraftInvoiceToMH = (
  id: string,
  companyId: string,
  ambiente?: string,
): Promise<EmissionResult> =>
  unaVez(id, () => comoResultado('Error inesperado', () => reenviar(id, companyId, ambiente)));

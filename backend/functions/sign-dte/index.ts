import { cuerpoDe } from '../_comun/cuerpoDe';
import { empresaDe, SIN_ACCESO } from '../_comun/empresaDe';
import { firmarFila } from '../_comun/firma/firmarFila';
import { quienLlama } from '../_comun/persona';
import { json, rehusar } from '../_comun/respuesta';
import { uuidDe } from '../_comun/uuid';

/** Signs a stored document with the business's certificate; the app keeps the signature. */
export default async function signDte(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const { origen, registroId, certificateId, companyId } = await cuerpoDe(request);
  const empresa = await empresaDe(quien, companyId);
  if (!empresa) return rehusar(SIN_ACCESO);
  const dteId = uuidDe(registroId);
  const certificado = uuidDe(certificateId);
  if (origen !== 'dte' || !dteId || !certificado) return rehusar('Falta qué firmar y con qué.');
  const firma = await firmarFila({ dteId, companyId: empresa.id, certificateId: certificado });
  return 'error' in firma ? rehusar(firma.error) : json({ success: true, ...firma });
}

import { cuerpoDe } from '../_comun/cuerpoDe';
import { fecharDeNuevo } from '../_comun/emision/fecharDeNuevo';
import { empresaDe, SIN_ACCESO } from '../_comun/empresaDe';
import { transmitir } from '../_comun/hacienda/transmitir';
import { quienLlama } from '../_comun/persona';
import { json, rehusar } from '../_comun/respuesta';
import { uuidDe } from '../_comun/uuid';

/** Takes a signed document to the tax authority and tells what it said. */
export default async function submitToMh(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const { dteId, companyId, ambiente } = await cuerpoDe(request);
  const empresa = await empresaDe(quien, companyId);
  if (!empresa) return rehusar(SIN_ACCESO, { causa: 'documento' });
  const id = uuidDe(dteId);
  if (!id) return rehusar('No encontramos ese documento.', { causa: 'documento' });
  const sinFirma = await fecharDeNuevo(id, empresa.id);
  if (sinFirma) return rehusar(sinFirma, { causa: 'documento' });
  return json(await transmitir({ dteId: id, companyId: empresa.id, ambiente, quien: quien.id }));
}

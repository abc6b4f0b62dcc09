import { leerCobro } from '../_comun/cobros/Cobro';
import { cancelar } from '../_comun/cobros/consultarCobros';
import { cuerpoDe } from '../_comun/cuerpoDe';
import { empresaDe, SIN_ACCESO } from '../_comun/empresaDe';
import { quienLlama } from '../_comun/persona';
import { json, rehusar } from '../_comun/respuesta';
import { uuidDe } from '../_comun/uuid';
import { crear } from './crear';

async function anular(companyId: string, id: string | null): Promise<Response> {
  const cobro = await leerCobro(id);
  if (cobro?.company_id !== companyId) return rehusar('No encontramos ese cobro.');
  if (cobro.status === 'pending') await cancelar(cobro);
  // Its money may have come in while the gateway was asked.
  const { status } = (await leerCobro(id))!;
  if (status === 'paid') return rehusar('Ese cobro ya se pagó.', { code: 'paid' });
  return status === 'pending'
    ? rehusar('Wompi no respondió: el cobro sigue activo y todavía se puede pagar.')
    : json({ success: true });
}

/** Makes a charge at the business's own gateway account, or cancels one. */
export default async function wompiMerchantCharge(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const cuerpo = await cuerpoDe(request);
  const empresa = await empresaDe(quien, cuerpo.company_id);
  if (!empresa) return rehusar(SIN_ACCESO);
  return cuerpo.action === 'cancel'
    ? anular(empresa.id, uuidDe(cuerpo.intent_id))
    : crear(empresa.id, quien.id, cuerpo);
}

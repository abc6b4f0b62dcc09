import { textoONull } from '@/lib/utils/texto/textoONull';
import { cuerpoDe } from '../_comun/cuerpoDe';
import { empresaDe } from '../_comun/empresaDe';
import { entorno } from '../_comun/entorno';
import { quienLlama } from '../_comun/persona';
import { json, rehusar } from '../_comun/respuesta';
import { guardarLlaves } from '../_comun/wompi/cuenta';
import { entrarEnWompi } from '../_comun/wompi/servicio';

/** Checks the owner's keys at the gateway and keeps them; the earlier ones stay when it refuses these. */
export default async function wompiMerchantConnect(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const cuerpo = await cuerpoDe(request);
  const empresa = await empresaDe(quien, cuerpo.company_id);
  if (empresa?.rol !== 'owner') return rehusar('Forbidden');

  const appId = textoONull(cuerpo.app_id);
  const apiSecret = textoONull(cuerpo.api_secret);
  const llaves = appId && apiSecret ? { appId, apiSecret } : null;
  const entrada = llaves && (await entrarEnWompi(llaves));
  if (!llaves || entrada === 'sinPermiso')
    return rehusar('Wompi no reconoció esas llaves.', { code: 'invalid_credentials' });
  if (!entrada) return rehusar('Wompi no responde. Inténtalo de nuevo en unos minutos.');

  const { transaccion, ajustes } = entorno();
  await transaccion((tx) => guardarLlaves(tx, ajustes, empresa.id, llaves));
  return json({ success: true });
}

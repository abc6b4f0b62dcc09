import { fichaDe, leerFicha } from '@/backend/server/fichas';
import { emitirCobros } from '../_comun/cobros/emitirCobros';
import { entorno } from '../_comun/entorno';
import { json } from '../_comun/respuesta';

/** For the scheduler, every 15 seconds: issues the paid charges that no phone took care of. */
export default async function emitirCobrosPendientes(request: Request): Promise<Response> {
  const persona = await leerFicha(entorno().ajustes, fichaDe(request));
  if (persona instanceof Response) return persona;
  if (persona.rol !== 'service_role') return json({ error: 'Esto sólo lo pide el servidor.' }, 401);
  await emitirCobros();
  return json({ success: true });
}

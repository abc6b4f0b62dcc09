import type { Ajustes } from '@/backend/server/ajustes';
import { entorno } from '../entorno';
import { type Carta, PLAZO_MS, type Salida } from './Carta';

/** The service objects to this very mail. A refused key or an unknown address is ours to mend. */
const SIN_REMEDIO = [400, 413, 422];

/** Under its key the service sends a mail once, however often it is asked: so every doubt is a retry. */
export async function porCorreo(
  { id, para, asunto, texto, datos, adjuntos, creado }: Carta,
  { url, clave, remitente }: NonNullable<Ajustes['correo']>,
): Promise<Salida> {
  const respuesta = await entorno()
    .pedir(url, {
      method: 'POST',
      headers: {
        authorization: `Bearer ${clave}`,
        'content-type': 'application/json',
        'idempotency-key': `buzon-${id}-${new Date(creado).getTime()}`,
      },
      body: JSON.stringify({
        from: remitente,
        to: [para],
        reply_to: datos.responderA,
        subject: asunto ?? 'Quintavela',
        text: texto,
        attachments: adjuntos.map(({ nombre, tipo, base64 }) => ({
          filename: nombre,
          content_type: tipo,
          content: base64,
        })),
      }),
      signal: AbortSignal.timeout(PLAZO_MS),
    })
    .catch(() => null);
  await respuesta?.body?.cancel().catch(() => {});
  if (respuesta?.ok) return { salio: true };
  return {
    salio: false,
    fallo: respuesta ? `HTTP ${respuesta.status}` : 'sin respuesta',
    otraVez: !respuesta || !SIN_REMEDIO.includes(respuesta.status),
  };
}

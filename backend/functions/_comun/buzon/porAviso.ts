import type { Ajustes } from '@/backend/server/ajustes';
import { entorno } from '../entorno';
import { type Carta, PLAZO_MS, type Salida } from './Carta';

/** Older than this, "somebody has just paid" only confuses. */
const VIGENCIA_MS = 6 * 3_600_000;
/** How Node and Deno say that no connection came about. */
const NO_SALIO = /ECONNREFUSED|ENOTFOUND|EAI_AGAIN|ENETUNREACH|CONNECT_TIMEOUT|\(Connect\)/;

interface Recibo {
  status?: string;
  details?: { error?: string };
}

/**
 * Through Expo's push service. It knows no repeats, so a notice that may have arrived is not sent
 * again: twice "payment received" would read as two payments.
 */
export async function porAviso(
  { para, asunto, texto, datos, creado }: Carta,
  { url, clave }: NonNullable<Ajustes['avisos']>,
): Promise<Salida> {
  const { pedir, consulta } = entorno();
  if (Date.now() - new Date(creado).getTime() > VIGENCIA_MS)
    return { salio: false, fallo: 'vencido', otraVez: false };
  try {
    const respuesta = await pedir(url, {
      method: 'POST',
      headers: {
        'content-type': 'application/json',
        ...(clave && { authorization: `Bearer ${clave}` }),
      },
      body: JSON.stringify([
        {
          to: para,
          title: asunto,
          body: texto,
          data: datos,
          channelId: datos.canal,
          sound: 'default',
          priority: 'high',
        },
      ]),
      signal: AbortSignal.timeout(PLAZO_MS),
    });
    const { status } = respuesta;
    const cuerpo = await respuesta.text();
    if (!respuesta.ok) return { salio: false, fallo: `HTTP ${status}`, otraVez: status !== 400 };
    const [recibo] = (JSON.parse(cuerpo) as { data: Recibo[] }).data;
    if (recibo?.status === 'ok') return { salio: true };
    const fallo = recibo?.details?.error ?? 'rechazado';
    if (fallo === 'DeviceNotRegistered')
      await consulta('delete from privado.aparatos where token = $1', [para]);
    return { salio: false, fallo, otraVez: fallo === 'MessageRateExceeded' };
  } catch (error) {
    const causa = (error as Error).cause as NodeJS.ErrnoException | undefined;
    const otraVez = NO_SALIO.test(`${error} ${causa} ${causa?.code}`);
    return { salio: false, fallo: 'sin respuesta', otraVez };
  }
}

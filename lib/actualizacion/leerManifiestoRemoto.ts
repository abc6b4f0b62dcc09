import { fetchConLimite } from '@/lib/api/fetchConLimite';
import { APK_ARTEFACTOS, APK_HOSTS, WEB_HOST } from '@/lib/config';
import { leerManifiesto, type Manifiesto } from './reglas';

export const MANIFIESTO_ANDROID = `${WEB_HOST}/descargar/android.json`;
export const ENLACE_DE_DESCARGA_ANDROID = `${WEB_HOST}/descargar/android`;
const LIMITE_MS = 6_000;

/** The published versions, or null when they cannot be read or break a rule. */
export async function leerManifiestoRemoto(): Promise<Manifiesto | null> {
  try {
    // The time in the address keeps caches from answering.
    const direccion = `${MANIFIESTO_ANDROID}?t=${Date.now()}`;
    const opciones = { headers: { Accept: 'application/json' } };
    const respuesta = await fetchConLimite(direccion, opciones, LIMITE_MS);
    if (!respuesta.ok) return null;
    const origenes = { artefactos: APK_ARTEFACTOS, hosts: APK_HOSTS };
    return leerManifiesto(await respuesta.json(), origenes);
  } catch {
    return null;
  }
}

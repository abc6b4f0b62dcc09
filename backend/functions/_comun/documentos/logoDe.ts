import { entorno } from '../entorno';

interface ConLogo {
  company_id: string;
  logo_url: string | null;
}

/**
 * The business's picture from its own folder. The address is free text that the owner writes: nothing
 * else is ever fetched for it.
 */
export async function logoDe({ company_id, logo_url }: ConLogo): Promise<Uint8Array | null> {
  const nombre = /\/profile-images\/logos\/([0-9a-f-]{36})\/([\w.-]+)(?:\?|$)/.exec(logo_url ?? '');
  if (nombre?.[1] !== company_id) return null;
  const archivo = await entorno().almacen.leer(
    'profile-images',
    `logos/${company_id}/${nombre[2]}`,
  );
  return archivo?.bytes ?? null;
}

import { entorno } from '../entorno';

interface ConLogo {
  company_id: string;
  logo_url: string | null;
}

/** Where the business's own picture lies; null for any other address, which its owner may write too. */
export function rutaDelLogo({ company_id, logo_url }: ConLogo): string | null {
  const nombre = /\/profile-images\/(logos\/([0-9a-f-]{36})\/[\w.-]+)(?:\?|$)/.exec(logo_url ?? '');
  return nombre?.[2] === company_id ? nombre[1]! : null;
}

export async function logoDe(fila: ConLogo): Promise<Uint8Array | null> {
  const ruta = rutaDelLogo(fila);
  return (ruta && (await entorno().almacen.leer('profile-images', ruta))?.bytes) || null;
}

import { TURNSTILE_SITE_KEY } from '@/lib/config';
import type { FichaHumana } from './paginaDeVerificacion';

/** A browser shows the vendor's widget on the page itself. */
export async function pedirFichaHumana(): Promise<FichaHumana> {
  if (!TURNSTILE_SITE_KEY) return { estado: 'sin_verificar' };
  try {
    const { pedirFichaEnLaPagina } = await import('./navegador/pedirFichaEnLaPagina');
    return await pedirFichaEnLaPagina();
  } catch {
    return { estado: 'sin_verificar' };
  }
}

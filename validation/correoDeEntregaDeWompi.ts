import { esCorreo } from '@/lib/utils/texto/esCorreo';
import { textoONull } from '@/lib/utils/texto/textoONull';

/** The buyer's address as an issued document is mailed to it, or null when there is none. */
export function correoDeEntregaDeWompi(correo: unknown): string | null {
  const limpio = textoONull(correo)?.toLowerCase() ?? '';
  return esCorreo(limpio) && !limpio.includes('@.') ? limpio : null;
}

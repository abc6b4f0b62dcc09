import { esCorreo } from '@/lib/utils/esCorreo';
import { textoONull } from '@/lib/utils/textoONull';

/** The buyer's address as an issued document is mailed to it, or null when there is none. */
export function correoDeEntregaDeWompi(correo: unknown): string | null {
  const limpio = textoONull(correo)?.toLowerCase() ?? '';
  return esCorreo(limpio) && !limpio.includes('@.') ? limpio : null;
}

import { soloDigitos } from './soloDigitos';

/** A phone number as it is stored: "+503" and its 8 digits. Other countries keep their own code. */
export function normalizePhone(texto: string | null | undefined): string {
  const digitos = soloDigitos(texto);
  if (!digitos) return '';
  if (digitos.startsWith('503') && digitos.length >= 11) return `+${digitos.slice(0, 11)}`;
  return digitos.length <= 8 ? `+503${digitos}` : `+${digitos}`;
}

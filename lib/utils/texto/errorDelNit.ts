import { soloDigitos } from './soloDigitos';

/** What a field for a NIT or DUI still lacks; null when it is empty or whole. */
export function errorDelNit(texto: string): string | null {
  const digitos = soloDigitos(texto).length;
  if (digitos === 0 || digitos === 9 || digitos >= 14) return null;
  return digitos < 9
    ? `El DUI tiene 9 dígitos; faltan ${9 - digitos}.`
    : `El NIT tiene 14 dígitos; faltan ${14 - digitos}.`;
}

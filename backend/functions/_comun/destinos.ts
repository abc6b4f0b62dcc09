import { esCorreo } from '@/lib/utils/texto/esCorreo';
import { esTelefono } from '@/lib/utils/texto/esTelefono';

/** With these a mail's header would name more than one address, or another one. */
const DE_UNA_LISTA = /[,;:<>()"\\\p{Cc}]/u;

/** Trimmed and in lower case, or null when it is no e-mail address. */
export function correoDe(texto: unknown): string | null {
  const correo = typeof texto === 'string' ? texto.trim().toLowerCase() : '';
  return correo.length <= 254 && esCorreo(correo) && !DE_UNA_LISTA.test(correo) ? correo : null;
}

/** "+503" and the 8 digits of an El Salvador number, or null. */
export function numeroDe(texto: unknown): string | null {
  const numero = typeof texto === 'string' ? texto.replace(/[\s-]/g, '') : '';
  const digitos = numero.replace(/^\+?503(?=\d{8}$)/, '');
  return esTelefono(digitos) ? `+503${digitos}` : null;
}

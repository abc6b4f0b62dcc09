import { numeroDeWhatsApp } from '@/lib/entrega/documentoDeEntrega';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';

const EXPORTACION = '11';

const enDos = (digitos: string) =>
  digitos.length < 4 ? digitos : `${digitos.slice(0, 4)}-${digitos.slice(4, 8)}`;

/** A stored number as the field shows it; nothing for one of another country, or an unfinished one. */
export const numeroGuardado = (telefono: string): string =>
  enDos(numeroDeWhatsApp(telefono).slice(3));

/** Abroad a number may have eight digits too: an export's buyer is here only with the country's code. */
export const telefonoDelReceptor = (tipo: string, telefono: string): string =>
  tipo !== EXPORTACION || soloDigitos(telefono) === numeroDeWhatsApp(telefono) ? telefono : '';

/** The field's next text. Who deletes the dash deletes the digit before it: it would come back. */
export function numeroEscrito(antes: string, texto: string): string {
  const digitos = soloDigitos(texto);
  const soloElGuion = texto.length < antes.length && digitos === soloDigitos(antes);
  return enDos(soloElGuion ? digitos.slice(0, -1) : digitos);
}

/** What is wrong with a number of El Salvador, in words; null when nothing is. */
export function errorDelNumero(escrito: string): string | null {
  const digitos = soloDigitos(escrito);
  if (digitos.length !== 8) return 'El número debe tener 8 dígitos';
  return /^[267]/.test(digitos) ? null : 'El número debe comenzar con 2, 6 o 7';
}

import { enGrupos } from '@/lib/utils/texto/mascaras';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';

/** An El Salvador number while it is typed: "7000-0000". */
export const formatoDeNumero = (texto: string): string => enGrupos(soloDigitos(texto), [4, 4]);

/** "+503 7***-**12": enough for its owner to recognise it. */
export const numeroTapado = (digitos: string): string =>
  /^\d{8}$/.test(digitos) ? `+503 ${digitos[0]}***-**${digitos.slice(-2)}` : `+503 ${digitos}`;

import type { TextInputProps } from 'react-native';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';

export const LARGO_DEL_CODIGO = 6;

/** The code in what was typed or pasted: "12 34 56" is 123456. */
export const soloCodigo = (texto: string, largo = LARGO_DEL_CODIGO): string =>
  soloDigitos(texto).slice(0, largo);

export const codigoCompleto = (codigo: string): boolean => /^\d{6}$/.test(codigo);

/**
 * What a field needs so that the phone offers the code of a message. There is no `maxLength` on
 * purpose: it would cut a pasted "12 34 56" before its blanks are gone.
 */
export const ENTRADA_DE_CODIGO = {
  keyboardType: 'number-pad',
  inputMode: 'numeric',
  textContentType: 'oneTimeCode',
  autoComplete: 'one-time-code',
  importantForAutofill: 'yes',
  autoCorrect: false,
} as const satisfies TextInputProps;

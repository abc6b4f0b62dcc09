/*
 * Judges and tidies an e-mail address as a person typed it; blanks around it count in neither
 * case.
 */
import { esCorreo } from '@/lib/utils/texto/esCorreo';

export const pareceCorreo = (texto: unknown): boolean =>
  typeof texto === 'string' && esCorreo(texto.trim());

export const estadoDelCorreo = (texto: unknown): 'listo' | 'incompleto' =>
  pareceCorreo(texto) ? 'listo' : 'incompleto';

export const normalizarCorreo = (texto: string): string => texto.trim().toLowerCase();

import { sinGuiones } from './sinGuiones';

type Texto = string | null | undefined;

/** 14 digits, or the 9 of a DUI that serves as NIT. Hyphens and blanks don't count. */
export const esNit = (texto: Texto): boolean => /^([0-9]{9}|[0-9]{14})$/.test(sinGuiones(texto));

/** Taxpayer registration number, with the length that documents take. */
export const esNrc = (texto: Texto): boolean => /^[0-9]{2,8}$/.test(sinGuiones(texto));

import nombres from '../data/recintosFiscales.json';

const RECINTOS: Readonly<Record<string, string>> = nombres;

/** The customs office through which an export leaves (CAT-027). */
export const nombreDeRecinto = (codigo: unknown): string => RECINTOS[String(codigo)] ?? '';

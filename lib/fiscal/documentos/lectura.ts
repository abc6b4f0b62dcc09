/** A section of a document as stored: the schema gate has seen it, this side only reads. */
export type Registro = Readonly<Record<string, unknown>>;

export const registro = (valor: unknown): Registro => (valor ?? {}) as Registro;

export const lista = (valor: unknown): Registro[] => (Array.isArray(valor) ? valor : []);

export const texto = (valor: unknown): string => (valor == null ? '' : String(valor).trim());

export const cifra = (valor: unknown): number => Number(valor ?? 0) || 0;

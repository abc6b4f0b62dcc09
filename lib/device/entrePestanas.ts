const notas = new Map<string, string>();

/** A note that every open window of the app reads at once. A phone has one window. */
export const anotarParaTodas = (clave: string, valor: string): void => void notas.set(clave, valor);
export const notaDeTodas = (clave: string): string | null => notas.get(clave) ?? null;

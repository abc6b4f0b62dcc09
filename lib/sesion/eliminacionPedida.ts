/** When the signed-in person's account will be deleted, as far as this phone knows. */
let seBorraEl: string | null = null;

export const anotarEliminacion = (instante: string | null): void => {
  seBorraEl = instante;
};

export const yaSeElimino = (): boolean => !!seBorraEl && Date.parse(seBorraEl) <= Date.now();

/** A phone carries all of its code along: there is no page to load anew. */
export const recargarPagina = (): void => {};

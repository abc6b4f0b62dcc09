export const retenerSplash = (): void => {};
export const quitarSplash = (): void => {};

export const marcaEnLaPagina = (): boolean => !!document.getElementById('marca');
/** The page's own brand goes once the app shows the same in its place. */
export const quitarMarcaDeLaPagina = (): void => document.getElementById('marca')?.remove();

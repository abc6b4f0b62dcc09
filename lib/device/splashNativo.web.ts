export const retenerSplash = (): void => {};
export const quitarSplash = (): void => {};

/** The page's own brand goes once the app shows the same in its place. */
export const quitarMarcaDeLaPagina = (): void => document.getElementById('marca')?.remove();

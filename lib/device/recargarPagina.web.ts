/** The browser asks first where something typed would be lost. */
export const recargarPagina = (): void => location.reload();

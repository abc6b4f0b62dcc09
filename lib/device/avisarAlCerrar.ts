/** A phone keeps an app that is left; only a browser loses the page. */
export const avisarAlCerrar = (): (() => void) => () => {};

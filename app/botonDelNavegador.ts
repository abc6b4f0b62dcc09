/** A phone's back button reaches the screens by itself. */
export const escucharBotonDelNavegador = (): (() => void) => () => {};

/** A phone shows its own splash until the app has drawn: nothing needs to wait. */
export const primerCuadro = (): Promise<void> => Promise.resolve();

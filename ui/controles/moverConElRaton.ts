/** The `ref` of a horizontal strip. A finger moves it as it is. */
export const moverConElRaton = (_tira: unknown): void => {};

/** The outcome of a calculation that pauses, for whoever need not let anything else in between. */
export function deCorrido<T>(partes: Generator<unknown, T>): T {
  for (;;) {
    const parte = partes.next();
    if (parte.done) return parte.value;
  }
}

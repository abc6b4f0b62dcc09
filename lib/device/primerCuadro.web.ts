/** A hidden tab paints nothing. */
const SIN_PINTAR_MS = 500;

let pintado: Promise<void> | undefined;

/** Settles once the browser has painted the first screen; those who wait go on in the order they came. */
export function primerCuadro(): Promise<void> {
  pintado ??= new Promise((listo) => {
    requestAnimationFrame(() => setTimeout(listo));
    setTimeout(listo, SIN_PINTAR_MS);
  });
  return pintado;
}

/** What the keyboard covers at the window's bottom, and how far the page is scrolled under it. */
export interface Teclado {
  abajo: number;
  arriba: number;
}

export const SIN_TECLADO: Teclado = { abajo: 0, arriba: 0 };

/** Less covered height than this is a browser's bar, not a keyboard. */
export const TECLADO_MINIMO = 120;

export interface MedidaDeLaWeb {
  escala: number;
  altoDeVentana: number;
  altoVisible: number;
  corridoArriba: number;
}

/** Browsers tell nothing about a keyboard; the visible part of the page gives it away. */
export function tecladoEnLaWeb({
  escala,
  altoDeVentana,
  altoVisible,
  corridoArriba,
}: MedidaDeLaWeb): Teclado {
  const ampliada = !(escala > 0.99 && escala < 1.01);
  if (ampliada || !(altoDeVentana > 0) || !(altoVisible > 0)) return SIN_TECLADO;
  const arriba = Math.max(0, Math.round(corridoArriba));
  const abajo = Math.round(altoDeVentana - altoVisible - arriba);
  return abajo < TECLADO_MINIMO ? SIN_TECLADO : { abajo, arriba };
}

/** A browser takes the focus from the field that has just got it, wherever else one presses. */
export const sinQuitarElFoco = { onMouseDown: (toque: Event) => toque.preventDefault() };

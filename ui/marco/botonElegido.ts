/** The state of a button that stays chosen: browsers say it of a button as "pressed". */
export const botonElegido = (elegido: boolean) => ({
  'aria-selected': elegido,
  'aria-pressed': elegido,
});

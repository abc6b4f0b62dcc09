/** No line breaks inside a time such as "3:07 p. m.". */
export const sinCortarLaHora = (texto: string): string =>
  texto.replace(/ ([ap]\.) m\./g, '\u00A0$1\u00A0m.');

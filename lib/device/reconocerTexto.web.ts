/** Browsers read no text from photos. */
export const reconocerTexto = null;

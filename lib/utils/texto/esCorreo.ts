/** Something, one "@", something with a dot inside. The text is taken as it stands, untrimmed. */
export const esCorreo = (texto: string): boolean => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(texto);

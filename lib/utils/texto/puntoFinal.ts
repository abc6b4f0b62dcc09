/** The text as a sentence's end: "S.A. de C.V." has its full stop already. */
export const puntoFinal = (texto: string): string => (texto.endsWith('.') ? texto : `${texto}.`);

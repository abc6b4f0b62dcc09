/** A phone number of El Salvador: eight digits and nothing else, the first 2, 6 or 7. */
export const esTelefono = (texto: string): boolean => /^[267][0-9]{7}$/.test(texto);

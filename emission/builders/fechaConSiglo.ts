/** "24-05-13", as some forms leave a date, is 2024-05-13. Any other text stays as it is. */
export const fechaConSiglo = (fecha: string): string =>
  /^\d{2}-\d{2}-\d{2}$/.test(fecha) ? `20${fecha}` : fecha;

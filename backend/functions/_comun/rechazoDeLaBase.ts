/** Codes with which our own rules in the database raise a sentence for people. */
const CON_FRASE = ['42501', 'P0001', '23505', '23514', '22023'];

/** The sentence with which a rule of the database refused a write; null for any other failure. */
export function rechazoDeLaBase(error: unknown): string | null {
  const { code, message } = error as { code?: string; message?: string };
  return code && message && CON_FRASE.includes(code) ? message : null;
}

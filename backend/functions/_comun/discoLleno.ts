export const DISCO_LLENO =
  'El disco donde Quintavela guarda los datos está lleno y esto no se guardó. Libera espacio y vuelve a intentarlo.';

/** Whether the database said so, or the system. */
export const esDiscoLleno = (error: unknown): boolean =>
  /^(53100|ENOSPC)$/.test(String((error as { code?: unknown } | null)?.code));

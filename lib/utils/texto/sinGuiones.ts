/** A number as the authority wants it: without the hyphens and blanks that people write in it. */
export const sinGuiones = (texto: string | null | undefined): string =>
  (texto ?? '').replace(/[-\s]/g, '');

const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

/** An id from a request, or null when the database could not even compare it. */
export const uuidDe = (valor: unknown): string | null =>
  typeof valor === 'string' && UUID.test(valor) ? valor.toLowerCase() : null;

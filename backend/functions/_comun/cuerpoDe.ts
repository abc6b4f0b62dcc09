/** The JSON object of a request; an empty one where none can be read, so that each field is missing. */
export async function cuerpoDe(request: Request): Promise<Record<string, unknown>> {
  const cuerpo = await request.json().catch(() => null);
  return cuerpo && typeof cuerpo === 'object' && !Array.isArray(cuerpo) ? cuerpo : {};
}

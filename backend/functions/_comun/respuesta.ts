export function json(cuerpo: unknown, estado = 200): Response {
  return new Response(JSON.stringify(cuerpo), {
    status: estado,
    headers: { 'content-type': 'application/json; charset=utf-8' },
  });
}

/** A refusal travels with status 200: many screens never see the body of another one. */
export function rehusar(error: string, mas: Record<string, unknown> = {}): Response {
  return json({ success: false, error, ...mas });
}

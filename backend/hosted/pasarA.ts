import { json } from '@/backend/functions/_comun/respuesta';

const DE_IDA = [
  'accept',
  'apikey',
  'authorization',
  'content-type',
  'prefer',
  'range',
  'user-agent',
];
const DE_VUELTA = [
  'cache-control',
  'content-disposition',
  'content-range',
  'content-type',
  'x-content-type-options',
];

const solo = (nombres: string[], cabeceras: Headers) =>
  [...cabeceras].filter(([nombre]) => nombres.includes(nombre));

/** Has another server of ours answer a request, with the caller's own token and no right of ours. */
export async function pasarA(
  destino: string,
  request: Request,
  pedir: typeof fetch,
): Promise<Response> {
  const { method, headers } = request;
  const body = method === 'GET' || method === 'HEAD' ? null : await request.arrayBuffer();
  try {
    const respuesta = await pedir(destino, { method, body, headers: solo(DE_IDA, headers) });
    return new Response(respuesta.body, {
      status: respuesta.status,
      headers: solo(DE_VUELTA, respuesta.headers),
    });
  } catch (error) {
    console.error(`${new URL(destino).origin} does not answer:`, error);
    const message = 'El servidor no responde. Inténtalo de nuevo en unos minutos.';
    return json({ message, error: message }, 502);
  }
}

import type { Context, MiddlewareHandler } from 'hono';

/** Refuses a request whose body is longer, before it fills the memory. */
export const limitarCuerpo =
  (maximo: number, rehusar: (c: Context) => Response): MiddlewareHandler =>
  async (c, seguir) => {
    if (Number(c.req.header('content-length')) > maximo) return rehusar(c);
    if (!c.req.header('transfer-encoding')) return seguir();
    // It comes in pieces and does not say how long it gets.
    const { raw, url, method } = c.req;
    const trozos: Uint8Array[] = [];
    let largo = 0;
    for await (const trozo of raw.body ?? []) {
      largo += trozo.length;
      if (largo > maximo) return rehusar(c);
      trozos.push(trozo);
    }
    c.req.raw = new Request(url, { method, headers: raw.headers, body: Buffer.concat(trozos) });
    return seguir();
  };

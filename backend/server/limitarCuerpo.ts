import type { Context, MiddlewareHandler } from 'hono';

/** The longest that somebody who is not signed in has to send. */
const SIN_ENTRAR = 64 * 1024;

/**
 * Refuses a request whose body is longer, before it fills the memory. `exigirFicha` answers a refusal
 * for whoever may not send more than a form.
 */
export const limitarCuerpo =
  (
    maximo: number,
    rehusar: (c: Context) => Response,
    exigirFicha: (c: Context) => Promise<Response | null> = async () => null,
  ): MiddlewareHandler =>
  async (c, seguir) => {
    const anunciado = Number(c.req.header('content-length') ?? 0);
    if (anunciado > maximo) return rehusar(c);
    const porQueNo = anunciado > SIN_ENTRAR && (await exigirFicha(c));
    if (porQueNo) return porQueNo;
    if (!c.req.header('transfer-encoding')) return seguir();
    // It comes in pieces and does not say how long it gets.
    const { raw, url, method } = c.req;
    const trozos: Uint8Array[] = [];
    let largo = 0;
    for await (const trozo of raw.body ?? []) {
      const antes = largo;
      largo += trozo.length;
      if (largo > maximo) return rehusar(c);
      const negado = antes <= SIN_ENTRAR && largo > SIN_ENTRAR && (await exigirFicha(c));
      if (negado) return negado;
      trozos.push(trozo);
    }
    c.req.raw = new Request(url, { method, headers: raw.headers, body: Buffer.concat(trozos) });
    return seguir();
  };

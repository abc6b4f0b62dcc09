import type { Context, MiddlewareHandler } from 'hono';

const MEGA = 1024 * 1024;
/** The longest that somebody who is not signed in has to send. */
const SIN_ENTRAR = MEGA / 16;
/** What the memory holds of longer bodies at a time: one person's, and everybody's. */
const DE_UNO = 24 * MEGA;
const DE_TODOS = 96 * MEGA;
const NO_LLEGO = 'Eso no llegó completo. Inténtalo de nuevo.';

interface Cuerpo {
  quien: string;
  largo: number;
  /** Until it has come whole. */
  cortar?(): unknown;
}

/** In the order in which they began. */
const enMemoria = new Set<Cuerpo>();
/** How long those are that were read whole, for a narrower limit further on. */
const leidos = new WeakMap<Request, number>();

/** Whoever has been sending for longest gives way: an honest request is over within seconds. */
function hacerLugar(cuerpos: Cuerpo[], maximo: number) {
  let sobra = cuerpos.reduce((suma, { largo }) => suma + largo, -maximo);
  for (const cuerpo of cuerpos) {
    if (sobra <= 0) return;
    if (!cuerpo.cortar) continue;
    sobra -= cuerpo.largo;
    cuerpo.cortar();
  }
}

/**
 * Refuses a request whose body is longer, before it fills the memory. `exigirFicha` says who sends more than
 * a form, or refuses whoever may not.
 */
export const limitarCuerpo =
  (
    maximo: number,
    rehusar: (c: Context) => Response,
    exigirFicha: (c: Context) => Promise<string | Response> = async () => '',
  ): MiddlewareHandler =>
  async (c, seguir) => {
    const { raw, url, method } = c.req;
    const anunciado = leidos.get(raw) ?? Number(c.req.header('content-length') ?? 0);
    if (anunciado > maximo) return rehusar(c);
    // One that comes in pieces does not say how long it gets.
    const esCorto = anunciado <= SIN_ENTRAR && !c.req.header('transfer-encoding');
    if (esCorto || leidos.has(raw) || !raw.body) return seguir();

    const lector = raw.body.getReader();
    const trozos: Uint8Array[] = [];
    let cortado = false;
    const cortar = () => {
      cortado = true;
      enMemoria.delete(cuerpo);
      trozos.length = 0;
      lector.cancel().catch(() => {});
      return { done: true, value: undefined } as const;
    };
    const cuerpo: Cuerpo = { quien: '', largo: 0, cortar };
    let conocido = false;
    try {
      for (;;) {
        if (!conocido && Math.max(anunciado, cuerpo.largo) > SIN_ENTRAR) {
          const quien = await exigirFicha(c);
          if (quien instanceof Response) return quien;
          conocido = true;
          cuerpo.quien = quien;
          enMemoria.add(cuerpo);
        }
        // It fails when the line breaks.
        const { done, value } = await lector.read().catch(cortar);
        if (cortado) return c.json({ message: NO_LLEGO, error: NO_LLEGO }, 408);
        if (done) break;
        trozos.push(value);
        cuerpo.largo += value.length;
        if (cuerpo.largo > maximo) return rehusar(c);
        const suyos = [...enMemoria].filter(({ quien }) => quien === cuerpo.quien);
        hacerLugar(suyos, DE_UNO);
        hacerLugar([...enMemoria], DE_TODOS);
      }
      cuerpo.cortar = undefined;
      c.req.raw = new Request(url, { method, headers: raw.headers, body: Buffer.concat(trozos) });
      leidos.set(c.req.raw, cuerpo.largo);
      return await seguir();
    } finally {
      enMemoria.delete(cuerpo);
    }
  };

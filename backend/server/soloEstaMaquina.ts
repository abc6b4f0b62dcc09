import type { HttpBindings } from '@hono/node-server';
import type { Context, MiddlewareHandler } from 'hono';

const EN_ESTA_MAQUINA = /^(localhost|[\d.]+|\[[\da-f:.]+\])(:\d+)?$/i;

type ConEnchufe = { Bindings: HttpBindings };

export function vieneDeAqui(c: Context<ConEnchufe>): boolean {
  const { remoteAddress, localAddress } = c.env.incoming.socket;
  // A proxy on this machine speaks for anybody.
  return remoteAddress === localAddress && !c.req.header('x-forwarded-for');
}

/** For paths that show sign-in codes or play the authority: nobody else's browser or page gets there. */
export const soloEstaMaquina: MiddlewareHandler<ConEnchufe> = async (c, seguir) => {
  const host = c.req.header('host') ?? '';
  const origen = c.req.header('origin');
  const deAqui =
    vieneDeAqui(c) &&
    // A name of somebody else's that was made to lead here.
    EN_ESTA_MAQUINA.test(host) &&
    (!origen || origen === `http://${host}`);
  if (deAqui) return seguir();
  const error = 'Esto sólo se abre en la máquina donde corre Quintavela.';
  return c.json({ message: error, error }, 403);
};

import type { HttpBindings } from '@hono/node-server';
import type { MiddlewareHandler } from 'hono';

const EN_ESTA_MAQUINA = /^(localhost|[\d.]+|\[[\da-f:.]+\])(:\d+)?$/i;

/** For paths that show sign-in codes or play the authority: nobody else's browser or page gets there. */
export const soloEstaMaquina: MiddlewareHandler<{ Bindings: HttpBindings }> = async (c, seguir) => {
  const { remoteAddress, localAddress } = c.env.incoming.socket;
  const host = c.req.header('host') ?? '';
  const origen = c.req.header('origin');
  const deAqui =
    remoteAddress === localAddress &&
    // A proxy on this machine speaks for anybody.
    !c.req.header('x-forwarded-for') &&
    // A name of somebody else's that was made to lead here.
    EN_ESTA_MAQUINA.test(host) &&
    (!origen || origen === `http://${host}`);
  if (deAqui) return seguir();
  const error = 'Esto sólo se abre en la máquina donde corre Quintavela.';
  return c.json({ message: error, error }, 403);
};

import { isIP } from 'node:net';
import { getConnInfo } from '@hono/node-server/conninfo';
import type { Context } from 'hono';
import type { Ajustes } from './ajustes';

/**
 * The caller's network address, which limits go by. What a caller claims about itself does not count;
 * a proxy of our own adds what it saw at the end of that.
 */
export function direccionDe(c: Context, { detrasDeProxy }: Ajustes): string {
  const delProxy = detrasDeProxy && c.req.header('x-forwarded-for')?.split(',').at(-1)?.trim();
  const direccion = delProxy && isIP(delProxy) ? delProxy : getConnInfo(c).remote.address;
  return direccion?.replace(/^::ffff:/, '') ?? '0.0.0.0';
}

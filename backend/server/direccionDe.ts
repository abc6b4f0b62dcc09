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

/** Whoever holds one IPv6 address holds its whole network. */
export function redDe(ip: string): string {
  if (!ip.includes(':')) return ip;
  const [antes = [], despues = []] = ip.split('::').map((lado) => lado.split(':').filter(Boolean));
  const ceros = Array(Math.max(0, 8 - antes.length - despues.length)).fill('0');
  return [...antes, ...ceros, ...despues].slice(0, 4).join(':');
}

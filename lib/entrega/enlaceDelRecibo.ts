import { WEB_HOST } from '@/lib/config';

/** Page where anybody who has a document's token sees it, without an account. */
export const BASE_DEL_RECIBO = `${WEB_HOST.replace(/\/+$/, '')}/r`;

/** Without the signs that are taken for one another: I, L, O, 0 and 1. */
const FICHA = /^[A-HJKMNP-Z2-9]{26}$/;

export function enlaceDelRecibo(token: string | null | undefined): string | null {
  const ficha = (token ?? '').trim().toUpperCase();
  return FICHA.test(ficha) ? `${BASE_DEL_RECIBO}/${ficha}` : null;
}

import { cors } from 'hono/cors';

/** Pages of any host may call: a request is worth its token, and no cookie. */
export const permisoDeOrigen = cors({
  origin: '*',
  allowMethods: ['GET', 'HEAD', 'POST', 'PUT', 'PATCH', 'DELETE', 'OPTIONS'],
  allowHeaders:
    'authorization apikey content-type prefer range user-agent x-client-info accept-profile content-profile x-upsert x-supabase-api-version'.split(
      ' ',
    ),
  exposeHeaders: ['content-range'],
  maxAge: 86_400,
});

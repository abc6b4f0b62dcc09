import { createECDH, createHash, timingSafeEqual } from 'node:crypto';
import {
  createLocalJWKSet,
  createRemoteJWKSet,
  errors,
  type JWK,
  type JWTPayload,
  type JWTVerifyGetKey,
  jwtVerify,
  SignJWT,
} from 'jose';
import type { Ajustes } from './ajustes';
import type { Persona } from './base';
import type { Contexto } from './contexto';

export const SEGUNDOS_DE_FICHA = 3600;

export interface ClaimsDeFicha {
  sub: string;
  session_id: string;
  email?: string;
  phone?: string;
  [mas: string]: unknown;
}

export const RUTA_DE_LLAVES = '/.well-known/jwks.json';

const pares = new Map<string, { publica: JWK; privada: JWK }>();

/** The local backend's pair of keys, the same at every start. */
export function parDeLlaves({ secretoDeFichas }: Ajustes) {
  if (!pares.has(secretoDeFichas)) {
    const d = createHash('sha256').update(`fichas:${secretoDeFichas}`).digest();
    const curva = createECDH('prime256v1');
    curva.setPrivateKey(d);
    const punto = curva.getPublicKey();
    const [x, y] = [1, 33].map((desde) => punto.toString('base64url', desde, desde + 32));
    const publica = { kty: 'EC', crv: 'P-256', alg: 'ES256', x, y };
    pares.set(secretoDeFichas, { publica, privada: { ...publica, d: d.toString('base64url') } });
  }
  return pares.get(secretoDeFichas)!;
}

const emisorDe = (ajustes: Ajustes) => ajustes.proyectoUrl ?? ajustes.secretoDeFichas;
const llaveros = new Map<string, JWTVerifyGetKey>();

/** The keys that check tokens: those that a hosted project publishes, else our own. */
function llaveroDe(ajustes: Ajustes): JWTVerifyGetKey {
  const { proyectoUrl } = ajustes;
  const llavero =
    llaveros.get(emisorDe(ajustes)) ??
    (proyectoUrl
      ? createRemoteJWKSet(new URL(`${proyectoUrl}/auth/v1${RUTA_DE_LLAVES}`))
      : createLocalJWKSet({ keys: [parDeLlaves(ajustes).publica] }));
  llaveros.set(emisorDe(ajustes), llavero);
  return llavero;
}

/** Access token of a signed-in person; the session behind it can end it sooner. */
export function firmarFicha(ajustes: Ajustes, claims: ClaimsDeFicha): Promise<string> {
  return new SignJWT({ role: 'authenticated', aud: 'authenticated', ...claims })
    .setProtectedHeader({ alg: 'ES256', typ: 'JWT' })
    .setIssuedAt()
    .setExpirationTime(`${SEGUNDOS_DE_FICHA}s`)
    .sign(parDeLlaves(ajustes).privada);
}

function rechazo(code: string, message: string): Response {
  // Functions are read by `error`, tables and procedures by `message`.
  return Response.json(
    { code, message, error: message, details: null, hint: null },
    { status: 401 },
  );
}

export const sesionCerrada = () =>
  rechazo('sesion_cerrada', 'Tu sesión se cerró desde otro lugar.');

export function iguales(a: string, b: string): boolean {
  const [x, y] = [Buffer.from(a), Buffer.from(b)];
  return x.length === y.length && timingSafeEqual(x, y);
}

/** Tokens whose signature was found good: a phone sends the same one for an hour. */
const comprobadas = new Map<string, JWTPayload>();

async function comprobar(ajustes: Ajustes, ficha: string): Promise<JWTPayload> {
  const llave = `${emisorDe(ajustes)} ${ficha}`;
  const conocida = comprobadas.get(llave);
  if (conocida && conocida.exp! * 1000 > Date.now()) return conocida;
  const { payload } = await jwtVerify(ficha, llaveroDe(ajustes), {
    algorithms: ['ES256', 'RS256'],
    audience: 'authenticated',
    requiredClaims: ['sub', 'session_id', 'exp'],
  });
  if (comprobadas.size >= 1000) comprobadas.clear();
  comprobadas.set(llave, payload);
  return payload;
}

/** Who a token or key speaks for. Says nothing about whether the session is still open. */
export async function leerFicha(ajustes: Ajustes, ficha: string): Promise<Persona | Response> {
  if (!ficha || iguales(ficha, ajustes.claveAnonima)) return { rol: 'anon', claims: {} };
  if (iguales(ficha, ajustes.claveDeServicio)) return { rol: 'service_role', claims: {} };
  try {
    return { rol: 'authenticated', claims: await comprobar(ajustes, ficha) };
  } catch (error) {
    // The published keys could not be fetched: that says nothing against the token.
    const sinLlaves =
      error instanceof TypeError ||
      [errors.JWKSTimeout.code, errors.JOSEError.code].includes((error as errors.JOSEError).code);
    if (sinLlaves && ajustes.proyectoUrl) throw error;
    return error instanceof errors.JWTExpired
      ? rechazo('PGRST303', 'Tu acceso venció. Vuelve a intentarlo.')
      : rechazo('PGRST301', 'No pudimos comprobar quién eres. Vuelve a entrar.');
  }
}

/** The bearer token counts; a request with the key alone is anonymous. */
export function fichaDe(request: Request): string {
  const autorizacion = request.headers.get('authorization') ?? '';
  return /^bearer\s+(.+)$/i.exec(autorizacion)?.[1]?.trim() ?? request.headers.get('apikey') ?? '';
}

type QuienPregunta = Pick<Contexto, 'base' | 'ajustes'>;

/** The same as `leerFicha`, and refuses a session that was closed although its token still runs. */
export async function personaConSesion(
  { base, ajustes }: QuienPregunta,
  ficha: string,
): Promise<Persona | Response> {
  const persona = await leerFicha(ajustes, ficha);
  if (persona instanceof Response || persona.rol !== 'authenticated') return persona;
  const abierta = await base.consulta(
    'select 1 from auth.sessions where id = $1 and user_id = $2',
    [persona.claims.session_id, persona.claims.sub],
  );
  return abierta.length ? persona : sesionCerrada();
}

/** Who sends this request, or the ready answer that refuses it: bad token, closed session. */
export const personaDe = (contexto: QuienPregunta, request: Request) =>
  personaConSesion(contexto, fichaDe(request));

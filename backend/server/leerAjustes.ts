/*
 * Turns environment variables into the backend's settings, or throws an `AjusteMalo` at the first
 * that is wrong or lacking. `VARIABLES` gives the form of each single value and `EXIGE` says which
 * ones must come together; `leerVariables` checks both, in that order. `leerAjustes` then groups
 * the checked texts into settings, relying on those rules where it takes a value for granted.
 * `loSimulado` works on the finished settings and tells what is still simulated.
 */
import { correoDe } from '@/backend/functions/_comun/destinos';
import type { AjustesDados } from './ajustes';

/** Names the setting and never says its value, which may be a secret. */
export class AjusteMalo extends Error {}

interface Forma {
  /**
   * Gets the text trimmed and never empty, since blank variables are skipped before.
   */
  vale(texto: string): boolean;
  /**
   * Ends the sentence "El ajuste … debe ser …", so it is worded to fit there.
   */
  debe: string;
}

/**
 * Null instead of an exception, so that a text that is no address simply fails its form.
 */
const urlDe = (texto: string) => (URL.canParse(texto) ? new URL(texto) : null);
/**
 * The pattern must not carry the `g` flag: `test` would then remember its position from one call
 * to the next.
 */
const comoEn = (forma: RegExp, debe: string): Forma => ({
  vale: (texto) => forma.test(texto),
  debe,
});

const SITIO: Forma = {
  vale: (texto) => /^https?:$/.test(urlDe(texto)?.protocol ?? ''),
  debe: 'una dirección que empiece con https://',
};
/** Passwords and keys travel to these. */
const SERVICIO: Forma = {
  ...SITIO,
  vale: (texto) =>
    SITIO.vale(texto) &&
    (texto.startsWith('https:') || /^(localhost|127\.0\.0\.1)$/.test(urlDe(texto)!.hostname)),
};
const BASE: Forma = {
  // A text can parse and still be wrong: `ana:secreta@base` is read as an address whose protocol
  // is `ana:`.
  vale: (texto) => /^postgres(ql)?:$/.test(urlDe(texto)?.protocol ?? ''),
  debe: 'una dirección que empiece con postgres://',
};
const CLAVE = comoEn(/^[!-~]+$/, 'una clave sin espacios');
const CORREO: Forma = {
  vale: (texto) => correoDe(/^[^<>\n]*<(.+)>$/.exec(texto)?.[1] ?? texto) !== null,
  debe: 'un correo',
};

/** Every variable that the backend reads; `.env.example` says what each is for. */
export const VARIABLES = {
  EXPO_PUBLIC_WEB_HOST: SITIO,
  EXPO_PUBLIC_CORREO_DE_SOPORTE: CORREO,
  EXPO_PUBLIC_PORCIENTO_DE_COBROS: comoEn(/^\d{1,2}(\.\d+)?$/, 'un número como 1 o 2.5'),
  HACIENDA_PRUEBAS_URL: SERVICIO,
  HACIENDA_PRODUCCION_URL: SERVICIO,
  HACIENDA_CONSULTA_URL: SITIO,
  WOMPI_ENTRADA_URL: SERVICIO,
  WOMPI_API_URL: SERVICIO,
  CORREO_URL: SERVICIO,
  CORREO_CLAVE: CLAVE,
  CORREO_REMITENTE: CORREO,
  AVISOS_URL: SERVICIO,
  AVISOS_CLAVE: CLAVE,
  DETRAS_DE_PROXY: comoEn(/^[01]$/, '1 o 0'),
  SUPABASE_DB_URL: BASE,
  BASE_DE_DATOS_URL: BASE,
  SUPABASE_URL: SERVICIO,
  SUPABASE_ANON_KEY: CLAVE,
  SUPABASE_SERVICE_ROLE_KEY: CLAVE,
  CLAVE_MAESTRA: comoEn(/^[0-9a-f]{64}$/i, 'de 64 cifras hexadecimales'),
  SECRETO_DEL_GANCHO: comoEn(/^v1,whsec_[A-Za-z0-9+/=]{32,}$/, 'v1,whsec_ y 32 bytes en base64'),
} satisfies Record<string, Forma>;

/**
 * Ties `EXIGE` to the table: a misspelt name there doesn't compile.
 */
type Variable = keyof typeof VARIABLES;

/** Whoever sets the first must set the others. Nobody signs in for real without mail. */
const EXIGE: [Variable, ...Variable[]][] = [
  ['HACIENDA_PRUEBAS_URL', 'HACIENDA_CONSULTA_URL', 'CORREO_URL'],
  ['HACIENDA_PRODUCCION_URL', 'HACIENDA_PRUEBAS_URL'],
  ['WOMPI_ENTRADA_URL', 'WOMPI_API_URL'],
  ['WOMPI_API_URL', 'WOMPI_ENTRADA_URL', 'EXPO_PUBLIC_WEB_HOST', 'CORREO_URL'],
  ['AVISOS_URL', 'CORREO_URL'],
  ['CORREO_URL', 'CORREO_CLAVE', 'CORREO_REMITENTE', 'EXPO_PUBLIC_CORREO_DE_SOPORTE'],
  // A hosted project has no simulators and no folder for its keys.
  ['SUPABASE_URL', 'SUPABASE_DB_URL', 'SUPABASE_ANON_KEY', 'SUPABASE_SERVICE_ROLE_KEY'],
  [
    'SUPABASE_URL',
    'CLAVE_MAESTRA',
    'SECRETO_DEL_GANCHO',
    'HACIENDA_PRODUCCION_URL',
    'WOMPI_API_URL',
  ],
];

function leerVariables(ambiente: Record<string, string | undefined>) {
  const leidas: Partial<Record<Variable, string>> = {};
  for (const [nombre, forma] of Object.entries(VARIABLES) as [Variable, Forma][]) {
    // A variable left blank counts as one that isn't set, also for `EXIGE` below.
    const texto = ambiente[nombre]?.trim();
    if (!texto) continue;
    if (!forma.vale(texto)) throw new AjusteMalo(`El ajuste ${nombre} debe ser ${forma.debe}.`);
    // Paths are appended to these addresses, and the slash would be doubled. `SERVICIO` has a
    // `vale` of its own, so it is compared as a whole; database addresses stay as they came.
    leidas[nombre] =
      forma.vale === SITIO.vale || forma === SERVICIO ? texto.replace(/\/$/, '') : texto;
  }
  // One pass is enough, as each demanded variable that has demands of its own has its own row:
  // production asks for the test address, that one for `CORREO_URL`, and that one for its key and
  // sender.
  for (const [puesta, ...otras] of EXIGE) {
    const falta = leidas[puesta] && otras.find((otra) => !leidas[otra]);
    if (falta)
      throw new AjusteMalo(`Falta el ajuste ${falta}, que hace falta junto con ${puesta}.`);
  }
  return leidas;
}

/**
 * Spreading an object with an undefined key overwrites what was there; a key left out doesn't.
 * False and empty objects stay.
 */
const soloLosDados = <T extends object>(objeto: T) =>
  Object.fromEntries(
    Object.entries(objeto).filter(([, valor]) => valor !== undefined),
  ) as Partial<T>;

/** The settings that the environment gives, for the Node server and the hosted functions alike. */
export function leerAjustes(ambiente: Record<string, string | undefined>): AjustesDados {
  const v = leerVariables(ambiente);
  // Still a text here, so `0` counts as given and becomes the number 0.
  const porciento = v.EXPO_PUBLIC_PORCIENTO_DE_COBROS;
  // `EXIGE` backs the `!` on the mail's key and sender, and the host in `wompiAvisoUrl`. The key
  // for `avisos` is not demanded and may be undefined. The hosted project's part must come last,
  // since its `baseUrl` replaces the one from `BASE_DE_DATOS_URL`.
  return soloLosDados({
    webHost: v.EXPO_PUBLIC_WEB_HOST,
    correoDeSoporte: v.EXPO_PUBLIC_CORREO_DE_SOPORTE,
    porcentajeDeCobros: porciento ? Number(porciento) : undefined,
    haciendaUrl: soloLosDados({ '00': v.HACIENDA_PRUEBAS_URL, '01': v.HACIENDA_PRODUCCION_URL }),
    consultaPublicaUrl: v.HACIENDA_CONSULTA_URL,
    wompiEntradaUrl: v.WOMPI_ENTRADA_URL,
    wompiApiUrl: v.WOMPI_API_URL,
    wompiAvisoUrl:
      v.WOMPI_API_URL && `${v.SUPABASE_URL ?? v.EXPO_PUBLIC_WEB_HOST}/functions/v1/wompi-aviso`,
    correo: v.CORREO_URL
      ? { url: v.CORREO_URL, clave: v.CORREO_CLAVE!, remitente: v.CORREO_REMITENTE! }
      : undefined,
    avisos: v.AVISOS_URL ? { url: v.AVISOS_URL, clave: v.AVISOS_CLAVE } : undefined,
    // Every real address brings the mail's with it.
    real: Boolean(v.CORREO_URL),
    detrasDeProxy: v.DETRAS_DE_PROXY === '1',
    baseUrl: v.BASE_DE_DATOS_URL,
    ...(v.SUPABASE_URL && {
      proyectoUrl: v.SUPABASE_URL,
      baseUrl: v.SUPABASE_DB_URL,
      claveAnonima: v.SUPABASE_ANON_KEY,
      claveDeServicio: v.SUPABASE_SERVICE_ROLE_KEY,
      claveMaestra: v.CLAVE_MAESTRA,
      secretoDelGancho: v.SECRETO_DEL_GANCHO,
    }),
  });
}

/** What the start says aloud, so that nobody takes a simulation for the real thing. */
export const loSimulado = ({ haciendaUrl, wompiApiUrl, avisos, real }: AjustesDados): string[] =>
  [
    !haciendaUrl?.['01'] &&
      `Hacienda es simulada${haciendaUrl?.['00'] ? ' en producción' : ''}: sus sellos no valen, tampoco los de documentos de producción, y esos documentos no llegan al Ministerio.`,
    !wompiApiUrl && 'Los cobros con tarjeta son simulados: no entra dinero.',
    real && !avisos && 'Los avisos al teléfono no se mandan: falta AVISOS_URL.',
  ].filter((frase) => typeof frase === 'string');

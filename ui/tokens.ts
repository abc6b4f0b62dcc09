import { Platform, StyleSheet, type TextStyle } from 'react-native';
import { FAMILIA } from './familia';

/*
 * The main kit's vocabulary: a component's `color`, `tinte` or `tono` names a key of these tables.
 */

export const app = {
  fondo: '#121212',
  s1: '#1C1C1C',
  s2: '#242424',
  s3: '#2D2D2D',
  s4: '#383838',
  linea: 'rgba(255,255,255,0.07)',
  linea2: 'rgba(255,255,255,0.12)',
  linea3: 'rgba(255,255,255,0.22)',
  texto: '#F5F7F6',
  texto2: '#A7A7A7',
  texto3: '#7A7A7A',
  verde: '#22C55E',
  menta: '#4BE38A',
  tinta: '#04110A',
  azul: '#7FB0FF',
  ambar: '#F5C451',
  rojo: '#FF8A80',
  blanco: '#FFFFFF',
  hero: ['#15803D', '#0B3D2A', '#121212'],
} as const;

/** Icon discs: the two ends of the gradient and the glyph's colour. */
export const DISCO = {
  verde: { claro: '#5EE08F', oscuro: '#16A34A', glifo: '#FFFFFF' },
  azul: { claro: '#6BA6FF', oscuro: '#2F6FEA', glifo: '#FFFFFF' },
  violeta: { claro: '#A48BFF', oscuro: '#6D3FE0', glifo: '#FFFFFF' },
  naranja: { claro: '#FFA45C', oscuro: '#EA5B0C', glifo: '#FFFFFF' },
  rosa: { claro: '#FF7EBB', oscuro: '#D82A83', glifo: '#FFFFFF' },
  turquesa: { claro: '#4FE0CE', oscuro: '#0D9488', glifo: '#FFFFFF' },
  amarillo: { claro: '#FFE066', oscuro: '#E0A800', glifo: '#2B2200' },
  rojo: { claro: '#FF8F8F', oscuro: '#DC3C3C', glifo: '#FFFFFF' },
  gris: { claro: '#8D9892', oscuro: '#4C5651', glifo: '#FFFFFF' },
  cian: { claro: '#5BE0F5', oscuro: '#0891B2', glifo: '#FFFFFF' },
  indigo: { claro: '#9A9DFF', oscuro: '#4F46E5', glifo: '#FFFFFF' },
  lima: { claro: '#C4F26B', oscuro: '#6FA80F', glifo: '#1A2E05' },
  coral: { claro: '#FF8CA0', oscuro: '#E0294A', glifo: '#FFFFFF' },
} as const;
export type ColorDeDisco = keyof typeof DISCO;

/** Avatars and name bubbles: the face and the letters on it. */
export const TINTE = {
  verde: { fondo: 'rgba(34,197,94,0.16)', texto: '#4BE38A' },
  azul: { fondo: 'rgba(59,130,246,0.18)', texto: '#8DB8FF' },
  violeta: { fondo: 'rgba(139,92,246,0.20)', texto: '#B8A3FF' },
  naranja: { fondo: 'rgba(249,115,22,0.18)', texto: '#FFAE73' },
  rosa: { fondo: 'rgba(236,72,153,0.18)', texto: '#FF8DC4' },
  turquesa: { fondo: 'rgba(20,184,166,0.18)', texto: '#5EE9D8' },
  amarillo: { fondo: 'rgba(234,179,8,0.18)', texto: '#F5C451' },
  rojo: { fondo: 'rgba(248,113,113,0.16)', texto: '#FF9A92' },
  lima: { fondo: 'rgba(132,204,22,0.14)', texto: '#D3F27E' },
  neutro: { fondo: '#2D2D2D', texto: '#F5F7F6' },
} as const;
export type Tinte = keyof typeof TINTE;

/** Red, green and blue of glass cards and tiles; each user adds its own alpha. */
export const CRISTAL = {
  verde: [34, 197, 94],
  azul: [59, 130, 246],
  naranja: [249, 115, 22],
  turquesa: [20, 184, 166],
  violeta: [139, 92, 246],
  rosa: [236, 72, 153],
  cian: [6, 182, 212],
  amarillo: [234, 179, 8],
  indigo: [99, 102, 241],
  lima: [132, 204, 22],
  coral: [244, 63, 94],
  gris: [148, 163, 184],
} as const;
export type ColorDeCristal = keyof typeof CRISTAL;

/** The three stops of a carousel slide, lightest first. */
export const SLIDE = {
  ambar: ['#D9780A', '#A8480A', '#6E2A0B'],
  azul: ['#3F7BF0', '#2455C7', '#1B3478'],
  violeta: ['#8B5CF6', '#6234C9', '#3C1D86'],
  verde: ['#1FA855', '#137A3D', '#0B4A27'],
  turquesa: ['#14B8A6', '#0C8478', '#08524B'],
  naranja: ['#F58A3D', '#D9560C', '#8F3407'],
  rosa: ['#EC5BA5', '#C42B80', '#7E1A55'],
  indigo: ['#6F73F5', '#4549D6', '#28288A'],
  gris: ['#3E4441', '#2A2E2C', '#1B1D1C'],
} as const;
export type ColorDeSlide = keyof typeof SLIDE;

export const AVISO = {
  ok: {
    fondo: 'rgba(34,197,94,0.09)',
    borde: 'rgba(75,227,138,0.22)',
    accion: '#4BE38A',
    disco: 'verde',
  },
  info: {
    fondo: 'rgba(59,130,246,0.10)',
    borde: 'rgba(107,166,255,0.24)',
    accion: '#8DB8FF',
    disco: 'azul',
  },
  warn: {
    fondo: 'rgba(234,179,8,0.10)',
    borde: 'rgba(245,196,81,0.26)',
    accion: '#F5C451',
    disco: 'amarillo',
  },
  error: {
    fondo: 'rgba(248,113,113,0.10)',
    borde: 'rgba(255,138,128,0.28)',
    accion: '#FF9A92',
    disco: 'rojo',
  },
  neutro: {
    fondo: '#1C1C1C',
    borde: 'rgba(255,255,255,0.12)',
    accion: '#F5F7F6',
    disco: 'gris',
  },
} as const;
export type TonoDeAviso = keyof typeof AVISO;

/** States of documents, payments and shifts. */
export const ESTADO = {
  ok: { texto: '#4BE38A', fondo: 'rgba(34,197,94,0.14)' },
  espera: { texto: '#F5C451', fondo: 'rgba(234,179,8,0.14)' },
  mal: { texto: '#FF8A80', fondo: 'rgba(248,113,113,0.14)' },
  nulo: { texto: '#7A7A7A', fondo: '#2D2D2D' },
  info: { texto: '#7FB0FF', fondo: 'rgba(59,130,246,0.16)' },
} as const;
export type TonoDeEstado = keyof typeof ESTADO;

/** Digits of equal width: columns line up and a changing figure stays in place. */
export const tabular: TextStyle = { fontVariant: ['tabular-nums'] };
/** For codes that people compare character by character. */
export const monoespaciada: TextStyle = {
  fontFamily: Platform.OS === 'ios' ? 'Menlo' : 'monospace',
};

const estilo = (
  cara: keyof typeof FAMILIA,
  fontSize: number,
  lineHeight: number,
  letterSpacing: number,
  color?: string,
): TextStyle => ({
  fontFamily: FAMILIA[cara],
  fontSize,
  lineHeight,
  letterSpacing,
  ...(color && { color }),
});

export const letra = StyleSheet.create({
  h1: estilo('sansFuerte', 30, 36, -0.75, app.texto),
  h2: estilo('sansFuerte', 20, 26, -0.4, app.texto),
  titular: estilo('serif', 42, 44, -0.42, app.texto),
  bajada: estilo('sans', 15, 22, 0, app.texto2),
  cuerpo: estilo('sans', 15, 21, 0, app.texto),
  chico: estilo('sans', 13, 18, 0, app.texto3),
  sobre: { ...estilo('sansFuerte', 11, 14, 1.3, app.texto3), textTransform: 'uppercase' },
  seccion: estilo('sansFuerte', 19, 24, -0.38, app.texto),
  seccionChica: { ...estilo('sansFuerte', 13, 16, 1.1, app.texto3), textTransform: 'uppercase' },
  cifraXL: { ...estilo('sansFuerte', 64, 66, -2.4, app.texto), ...tabular },
  cifraL: { ...estilo('sansFuerte', 38, 40, -1.2, app.texto), ...tabular },
  cifraM: { ...estilo('sansFuerte', 22, 25, -0.4, app.texto), ...tabular },
  filaTitulo: estilo('sansMedia', 16, 21, 0, app.texto),
  filaDetalle: estilo('sans', 13, 18, 0, app.texto3),
  monto: { ...estilo('sansFuerte', 16, 21, 0, app.texto), ...tabular },
  valor: estilo('sans', 15, 20, 0, app.texto2),
  etiqueta: estilo('sansMedia', 12, 16, 0, app.texto3),
  /** Without colour: the button gives it. */
  boton: estilo('sansFuerte', 17, 22, -0.17),
  ayuda: estilo('sans', 13, 19, 0, app.texto3),
});

export const medidas = {
  margen: 20,
  columna: 480,
  radioGrupo: 24,
  radioCampo: 18,
  radioAviso: 20,
  boton: 56,
  botonMedio: 48,
  botonChico: 40,
  barra: 118,
} as const;

const TINTES_DE_NOMBRE = [
  'verde',
  'azul',
  'violeta',
  'naranja',
  'rosa',
  'turquesa',
  'amarillo',
] as const satisfies readonly Tinte[];

/** A name keeps its tint whatever its case; the generic receptors stay neutral. */
export function tinteDe(nombre?: string | null): Tinte {
  const limpio = (nombre ?? '').trim().toLowerCase();
  if (!limpio || limpio === 'consumidor final' || limpio === 'cliente') return 'neutro';
  let h = 0;
  for (let i = 0; i < limpio.length; i++) h = (h * 31 + limpio.charCodeAt(i)) % 9973;
  return TINTES_DE_NOMBRE[h % TINTES_DE_NOMBRE.length]!;
}

// A letter with its accents, an emoji with its joined parts, or a flag. Hermes has no Intl.Segmenter.
const CARACTER =
  /[\u{1F1E6}-\u{1F1FF}]{2}|.(?:[\u0300-\u036F\uFE0F\u{1F3FB}-\u{1F3FF}]|\u200D.)*/gsu;

/** First letters of the first name and the surname: "Agua Dulce Norte" gives AN. */
export function inicialesDe(nombre?: string | null): string {
  const palabras = (nombre ?? '')
    .split(/\s+/)
    .filter(Boolean)
    .map((palabra) => palabra.match(CARACTER) ?? []);
  const [primera, segunda, tercera] = palabras;
  if (!primera) return '·';
  if (!segunda) return primera.slice(0, 2).join('').toUpperCase();
  return `${primera[0]}${(tercera ?? segunda)[0]}`.toUpperCase();
}

/** An amount in the two texts that are drawn apart: whole dollars and cents. */
export function partirMonto(monto: number): { entero: string; decimales: string } {
  const texto = (Number.isFinite(monto) ? Math.abs(monto) : 0).toFixed(2);
  const entero = texto.slice(0, -3).replace(/\B(?=(\d{3})+$)/g, ',');
  return { entero: monto < 0 ? `-${entero}` : entero, decimales: texto.slice(-3) };
}

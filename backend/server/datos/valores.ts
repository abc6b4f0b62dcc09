import { HONDURA_DE_JSON, honduraDe } from '@/backend/functions/_comun/honduraDe';

/** PostgreSQL's numbers for the types. */
const TIPOS = {
  bool: 16,
  int8: 20,
  json: 114,
  date: 1082,
  timestamp: 1114,
  timestamptz: 1184,
  interval: 1186,
  numeric: 1700,
  jsonb: 3802,
};

/** Dates and times stay the text PostgreSQL wrote; numerics leave as numbers. */
export const LECTURAS: Record<number, (texto: string) => unknown> = {
  [TIPOS.numeric]: (texto) => Number(texto),
  [TIPOS.int8]: (texto) => Number(texto),
  [TIPOS.date]: String,
  [TIPOS.timestamp]: String,
  [TIPOS.timestamptz]: String,
  [TIPOS.interval]: String,
};

/** The same for each value of their arrays: bigint, numeric, name, date, timestamp and timestamptz. */
export const LISTAS: Record<number, (texto: string) => unknown> = {
  1016: Number,
  1231: Number,
  1003: String,
  1182: String,
  1115: String,
  1185: String,
};

export const anidadosSinFin = () =>
  Object.assign(new Error('Los datos vienen anidados sin fin.'), { code: '54001' });

/** JSON nested without end overruns the stack of the embedded PostgreSQL: it must not get there. */
function escribirJson(valor: unknown): string {
  const texto = typeof valor === 'string' ? valor : JSON.stringify(valor);
  if (honduraDe(texto) > HONDURA_DE_JSON) throw anidadosSinFin();
  return texto;
}

/** Text of a request reaches PostgreSQL as it came, which refuses it with its own codes. */
export const ESCRITURAS: Record<number, (valor: unknown) => string> = {
  [TIPOS.bool]: String,
  [TIPOS.json]: escribirJson,
  [TIPOS.jsonb]: escribirJson,
};

import { HONDURA_DE_JSON, honduraDe } from '@/backend/functions/_comun/honduraDe';
import { tipoDeColumna } from './catalogo';
import { Rehusada } from './errores';
import type { Consulta } from './leerConsulta';
import { FILAS_MAXIMAS, type Fuente, id, type Sentencia } from './Sentencia';

export interface Peticion {
  metodo: string;
  /** Table or procedure. */
  nombre: string;
  parametros: URLSearchParams;
  /** As it came: it goes to the database whole, so that `json` columns keep every character. */
  cuerpo: string;
  prefiere: Set<string>;
  /** `Range: 0-9`, which counts where the address names no limits. */
  rango: string | undefined;
  unaSola: boolean;
}

/** A statement that answers one row: `cuerpo` as JSON text, `filas`, and `total` when asked for. */
export interface Preparada {
  sql: string;
  valores: unknown[];
  estado: 200 | 201 | 204;
  salto: number;
  soloLectura: boolean;
}

export type Json = Record<string, unknown>;

export const devuelveFilas = ({ prefiere }: Peticion) => prefiere.has('return=representation');
export const pideCuenta = ({ prefiere }: Peticion) =>
  [...prefiere].some((preferencia) => preferencia.startsWith('count='));

export function leerCuerpo({ cuerpo }: Peticion): Json | Json[] {
  let leido: unknown;
  try {
    leido = honduraDe(cuerpo) > HONDURA_DE_JSON ? null : JSON.parse(cuerpo || '{}');
  } catch {
    leido = null;
  }
  const filas = Array.isArray(leido) ? leido : [leido];
  if (filas.every((fila) => fila && typeof fila === 'object' && !Array.isArray(fila))) {
    return leido as Json | Json[];
  }
  throw new Rehusada(400, 'PGRST102', 'El cuerpo de la petición no es JSON con filas.');
}

/** JSON text read as rows by PostgreSQL, which copies the writing of each `json` value. */
export function registro(
  leer: string,
  columnas: Record<string, string>,
  pedidas: string[],
): string {
  return `${leer} as r(${pedidas.map((c) => `${id(c)} ${tipoDeColumna(columnas, c)}`).join(', ')})`;
}

/** Ends a statement with the rows asked for, as JSON text, and how many they are. */
export function terminar(
  sentencia: Sentencia,
  peticion: Peticion,
  { con = '', fuente, consulta }: { con?: string; fuente: Fuente; consulta: Consulta },
): Pick<Preparada, 'sql' | 'valores'> {
  const { sql, todas } = sentencia.filas(fuente, consulta);
  // A write answers every row that it wrote.
  const fila = `privado.contada(row_to_json(f.*)${consulta.limite === undefined ? ', 0' : ''})::text`;
  const cuerpo = {
    nada: `''`,
    una: `string_agg(${fila}, ',')`,
    varias: `'[' || coalesce(string_agg(${fila}, ','), '') || ']'`,
  }[peticion.metodo === 'HEAD' ? 'nada' : peticion.unaSola ? 'una' : 'varias'];
  const acotada = consulta.limite !== undefined || consulta.salto;
  const total = pideCuenta(peticion)
    ? `, ${acotada ? `(select count(*) from (${todas}) c)` : 'count(*)'} as total`
    : '';
  return {
    sql: `${con} select ${cuerpo} as cuerpo, count(*) as filas${total} from (${sql}) f`,
    valores: sentencia.valores,
  };
}

function conRango(consulta: Consulta, { rango }: Peticion): Consulta {
  const [, desde, hasta] = /^(\d{1,15})-(\d{0,15})$/.exec(rango ?? '') ?? [];
  if (!desde || consulta.limite !== undefined || consulta.salto !== undefined) return consulta;
  const limite = hasta ? Math.max(0, Number(hasta) - Number(desde) + 1) : undefined;
  return { ...consulta, salto: Number(desde), limite };
}

/** Applies the `Range` header and the cap on rows. */
export function acotar(consulta: Consulta, peticion: Peticion): Consulta {
  const pedida = conRango(consulta, peticion);
  return { ...pedida, limite: Math.min(pedida.limite ?? FILAS_MAXIMAS, FILAS_MAXIMAS) };
}

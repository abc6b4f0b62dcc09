import { HONDURA_DE_JSON } from '@/backend/functions/_comun/honduraDe';
import { type Catalogo, type Foranea, relacionDe, tipoDeColumna } from './catalogo';
import { Desconocida, malEscrita, Rehusada } from './errores';
import {
  type Campo,
  COMPARACIONES,
  type Condicion,
  type Consulta,
  type Encaje,
  type Orden,
} from './leerConsulta';

// The embedded database can't be interrupted, and serves nobody else meanwhile: what one statement may
// ask for is bounded beforehand, well above what the app does.

/** A pattern costs its length times that of the text. */
const PATRON_MAXIMO = 200;
const TEXTO_BUSCADO = 5000;
/** Costs next to nothing until a statement takes long; from then on the database says whether it goes on. */
const A_TIEMPO = `clock_timestamp() < statement_timestamp() + interval '1s' or privado.a_tiempo()`;
/** Columns, conditions and orders, all together. */
const CAMPOS_MAXIMOS = 200;
const ENCAJES_MAXIMOS = 6;
const HONDURA_DE_ENCAJES = 2;

/** The most rows that one read answers, here and in a hosted project. */
export const FILAS_MAXIMAS = 2000;

export function id(nombre: string): string {
  if (!nombre || nombre.includes('\0')) throw malEscrita('Ese nombre no se admite.');
  return `"${nombre.replaceAll('"', '""')}"`;
}

/** Text that PostgreSQL reads as an array. */
const arreglo = (valores: string[]) =>
  `{${valores.map((v) => `"${v.replace(/[\\"]/g, '\\$&')}"`).join(',')}}`;

/** Rows to choose from: a table, what a write answered, or the answer of a procedure. */
export interface Fuente {
  sql: string;
  columnas: Record<string, string>;
  /** Table the rows belong to; without it nothing can be joined to them. */
  relacion?: string;
}

interface Relacionada {
  fuente: Fuente;
  /** Ties the related row to the outer one; empty when the source does it. */
  union: (propia: string, fuera: string) => string;
  unaSola: boolean;
}

/**
 * One statement in the making. Names go in after the catalogue has confirmed them, everything else
 * from outside goes in as a bound value.
 */
export class Sentencia {
  readonly valores: unknown[] = [];
  private tablas = 0;
  private campos = 0;
  private encajes = 0;
  /** For each related table that is being written, from the outside in: does it give one row? */
  private readonly dentroDe: boolean[] = [];

  constructor(private readonly catalogo: Catalogo) {}

  /** Binds a value and answers its place in the text. */
  valor(valor: unknown): string {
    return `$${this.valores.push(valor)}`;
  }

  tabla(nombre: string): Fuente {
    const { columnas } = relacionDe(this.catalogo, nombre);
    return { sql: `public.${id(nombre)}`, columnas, relacion: nombre };
  }

  nuevoAlias(): string {
    return `t${this.tablas++}`;
  }

  /** The rows asked for, and the same without order and limits, to be counted. */
  filas(
    fuente: Fuente,
    consulta: Consulta,
    union: (propia: string) => string = () => '',
  ): { sql: string; todas: string } {
    const t = this.nuevoAlias();
    const donde = [union(t), ...consulta.filtros.map((f) => this.condicion(t, fuente, f))];
    const pedidas = new Set<string>();
    const columnas = consulta.pedidos.map((pedido) => {
      if (pedido.tipo === 'todo') {
        this.contar(CAMPOS_MAXIMOS / 10);
        return `${t}.*`;
      }
      if (pedido.tipo === 'encaje') {
        const { sql, existe } = this.encaje(t, fuente, pedido);
        if (pedido.exigido) donde.push(existe);
        return `${sql} as ${id(pedido.alias)}`;
      }
      // Once more all that it holds, in every row.
      if (pedidas.has(pedido.campo.columna)) this.contar(CAMPOS_MAXIMOS / 10);
      pedidas.add(pedido.campo.columna);
      const campo = this.campo(t, fuente, pedido.campo);
      return `${campo}${pedido.como ? `::${pedido.como}` : ''} as ${id(pedido.alias)}`;
    });
    const condiciones = donde.filter(Boolean).join(' and ');
    const de = `from ${fuente.sql} as ${t}${condiciones && ` where ${condiciones}`}`;
    const orden = consulta.orden.map((o) => this.orden(t, fuente, o)).join(', ');
    const sql = [
      `select ${columnas.join(', ')} ${de}`,
      orden && `order by ${orden}`,
      consulta.limite !== undefined && `limit ${this.valor(consulta.limite)}`,
      consulta.salto && `offset ${this.valor(consulta.salto)}`,
    ];
    return { sql: sql.filter(Boolean).join(' '), todas: `select ${de}` };
  }

  private contar(campos: number) {
    this.campos += campos;
    if (this.campos > CAMPOS_MAXIMOS) throw malEscrita('Se piden demasiadas cosas a la vez.');
  }

  campo(t: string, { columnas }: Fuente, { columna, camino }: Campo): string {
    this.contar(1);
    const tipo = tipoDeColumna(columnas, columna);
    // Only JSON has an inside; rows and arrays are read through it.
    const base = `${t}.${id(columna)}`;
    if (!camino.length) return base;
    // Each reads the whole document anew.
    const json =
      tipo === 'json' || tipo === 'jsonb'
        ? `(case when ${A_TIEMPO} then ${base} end)`
        : `to_jsonb(${base})`;
    const pasos = camino.map(({ comoTexto, llave }) => {
      const lugar = `${this.valor(llave)}::${typeof llave === 'number' ? 'int' : 'text'}`;
      return `${comoTexto ? '->>' : '->'} ${lugar}`;
    });
    return `(${json} ${pasos.join(' ')})`;
  }

  private orden(t: string, fuente: Fuente, { campo, desciende, nulos }: Orden): string {
    const sentido = `${desciende ? ' desc' : ''}${nulos ? ` nulls ${nulos}` : ''}`;
    return `${this.campo(t, fuente, campo)}${sentido}`;
  }

  condicion(t: string, fuente: Fuente, condicion: Condicion): string {
    const no = condicion.no ? 'not ' : '';
    if (condicion.tipo !== 'campo') {
      const partes = condicion.partes.map((parte) => this.condicion(t, fuente, parte));
      return `${no}(${partes.join(` ${condicion.tipo} `) || 'true'})`;
    }
    const { operador, valor, varios } = condicion;
    const campo = this.campo(t, fuente, condicion.campo);
    if (operador === 'is') {
      // One of a handful of words, checked when it was read.
      return `${no}(${campo} is ${String(valor).toLowerCase().replace('_', ' ')})`;
    }
    if (operador === 'in' || varios) {
      // As one of a list, a JSON value passes no other guard.
      if (String(valor).split(/[[{]/).length > HONDURA_DE_JSON)
        throw malEscrita('Esa lista viene anidada sin fin.');
    }
    if (operador === 'in') {
      return `${no}(${campo} = any (${this.valor(arreglo(valor as string[]))}))`;
    }
    const esPatron = /like$/.test(operador);
    const texto = esPatron ? String(valor).replaceAll('*', '%') : String(valor);
    if (esPatron && texto.length > PATRON_MAXIMO) {
      throw malEscrita('Ese texto por buscar es demasiado largo.');
    }
    const ligado = this.valor(texto);
    const comparado = esPatron
      ? `left(case when ${A_TIEMPO} then ${campo} end, ${TEXTO_BUSCADO})`
      : campo;
    return `${no}(${comparado} ${COMPARACIONES[operador]} ${varios ? `${varios} (${ligado})` : ligado})`;
  }

  private encaje(fuera: string, fuente: Fuente, encaje: Encaje) {
    const { fuente: propia, union, unaSola } = this.relacionada(fuera, fuente, encaje);
    // Up to a parent and down to its children again, rows multiply.
    const multiplica = !unaSola && this.dentroDe.includes(true);
    if (
      multiplica ||
      ++this.encajes > ENCAJES_MAXIMOS ||
      this.dentroDe.length >= HONDURA_DE_ENCAJES
    )
      throw malEscrita('Se piden demasiadas tablas, una dentro de otra.');
    const { consulta } = encaje;
    const limite = unaSola ? consulta.limite : Math.min(consulta.limite ?? Infinity, FILAS_MAXIMAS);
    this.dentroDe.push(unaSola);
    const { sql, todas } = this.filas(propia, { ...consulta, limite }, (t) => union(t, fuera));
    this.dentroDe.pop();
    const reunir = unaSola
      ? 'row_to_json(f.*)'
      : `coalesce(json_agg(privado.contada(row_to_json(f.*))), '[]')`;
    return { sql: `(select ${reunir} from (${sql}) f)`, existe: `exists (${todas})` };
  }

  /** Finds what a name inside a row points to: a computed relation first, then foreign keys. */
  private relacionada(fuera: string, fuente: Fuente, { nombre, pista }: Encaje): Relacionada {
    const { procedimientos, foraneas } = this.catalogo;
    const calculada = procedimientos.find(
      (p) => p.deFila === fuente.relacion && p.nombre === nombre && p.relacion,
    );
    if (calculada) {
      const { sql, ...tabla } = this.tabla(calculada.relacion!);
      return {
        fuente: {
          ...tabla,
          sql: `public.${id(nombre)}(${fuera}::${this.tabla(fuente.relacion!).sql})`,
        },
        union: (t) => `not (${t} is null)`,
        unaSola: !calculada.esConjunto || calculada.filasEsperadas === 1,
      };
    }
    const seLlama = (f: Foranea, por: string | undefined) =>
      por !== undefined && (f.nombre === por || (f.columnas.length === 1 && f.columnas[0] === por));
    const halladas = foraneas.flatMap((f) => {
      if (pista && !seLlama(f, pista)) return [];
      const madre = f.de === fuente.relacion && (f.a === nombre || seLlama(f, nombre));
      const hija = f.a === fuente.relacion && (f.de === nombre || f.nombre === nombre);
      return [madre && { f, haciaMadre: true }, hija && { f, haciaMadre: false }].filter(
        (r) => !!r,
      );
    });
    const [unica, otra] = halladas;
    if (!unica) {
      throw new Desconocida(
        400,
        'PGRST200',
        `No hay relación entre «${fuente.relacion}» y «${nombre}».`,
      );
    }
    if (otra) {
      const cuales = halladas.map(({ f }) => f.nombre).join(', ');
      throw new Rehusada(300, 'PGRST201', `Hay varias relaciones con «${nombre}».`, cuales);
    }
    const { f, haciaMadre } = unica;
    const [propias, ajenas] = haciaMadre ? [f.aColumnas, f.columnas] : [f.columnas, f.aColumnas];
    return {
      fuente: this.tabla(haciaMadre ? f.a : f.de),
      union: (t) =>
        propias.map((c, i) => `${t}.${id(c)} = ${fuera}.${id(ajenas[i]!)}`).join(' and '),
      unaSola: haciaMadre || f.unica,
    };
  }
}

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

/** Each one in a pattern is a step deeper for the database while it compares. */
const COMODINES_MAXIMOS = 100;

export const id = (nombre: string) => `"${nombre.replaceAll('"', '""')}"`;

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
    const columnas = consulta.pedidos.map((pedido) => {
      if (pedido.tipo === 'todo') return `${t}.*`;
      if (pedido.tipo === 'encaje') {
        const { sql, existe } = this.encaje(t, fuente, pedido);
        if (pedido.exigido) donde.push(existe);
        return `${sql} as ${id(pedido.alias)}`;
      }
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

  campo(t: string, { columnas }: Fuente, { columna, camino }: Campo): string {
    const tipo = tipoDeColumna(columnas, columna);
    // Only JSON has an inside; rows and arrays are read through it.
    const base = `${t}.${id(columna)}`;
    if (!camino.length) return base;
    const json = tipo === 'json' || tipo === 'jsonb' ? base : `to_jsonb(${base})`;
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
    if (operador === 'in') {
      return `${no}(${campo} = any (${this.valor(arreglo(valor as string[]))}))`;
    }
    const esPatron = /like$/.test(operador);
    const texto = esPatron ? String(valor).replaceAll('*', '%') : String(valor);
    if (esPatron && texto.split('%').length > COMODINES_MAXIMOS) {
      throw malEscrita('Ese texto por buscar tiene demasiados comodines.');
    }
    const ligado = this.valor(texto);
    return `${no}(${campo} ${COMPARACIONES[operador]} ${varios ? `${varios} (${ligado})` : ligado})`;
  }

  private encaje(fuera: string, fuente: Fuente, encaje: Encaje) {
    const { fuente: propia, union, unaSola } = this.relacionada(fuera, fuente, encaje);
    const { sql, todas } = this.filas(propia, encaje.consulta, (t) => union(t, fuera));
    const reunir = unaSola ? 'row_to_json(f)' : `coalesce(json_agg(f), '[]')`;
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

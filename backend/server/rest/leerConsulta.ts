/*
 * Turns the parameters of an address into a `Consulta`, a tree of fields, filters, orders and
 * limits. `select` is read first because it creates the nested `Encaje` queries; each other
 * parameter then goes to the query that its dotted prefix leads to. The reading functions advance
 * one shared `Lector`, so the order in which they take pieces is the grammar itself. Names are not
 * compared with the catalogue here, and text that doesn't fit is refused by throwing.
 */
import { malEscrita } from './errores';
import { HONDURA_MAXIMA, Lector } from './Lector';

/** A column, or what a path finds inside its JSON. */
export interface Campo {
  columna: string;
  camino: { comoTexto: boolean; llave: string | number }[];
}

export type Condicion =
  | { tipo: 'and' | 'or'; no: boolean; partes: Condicion[] }
  | {
      tipo: 'campo';
      no: boolean;
      campo: Campo;
      operador: Operador;
      /** Holds for any or all of the values. */
      varios?: 'any' | 'all';
      /**
       * A list only for `in`; with `any` or `all` it is still one text, such as `{1,2}`.
       */
      valor: string | string[];
    };

export interface Orden {
  campo: Campo;
  desciende: boolean;
  nulos?: 'first' | 'last';
}

export type Pedido =
  { tipo: 'todo' } | { tipo: 'campo'; campo: Campo; alias: string; como?: string } | Encaje;

/** Rows of a related table, inside each row. */
export interface Encaje {
  tipo: 'encaje';
  nombre: string;
  alias: string;
  /** Foreign key or column that tells one relation from another. */
  pista?: string;
  /** Rows without a match drop out. */
  exigido: boolean;
  consulta: Consulta;
}

export interface Consulta {
  pedidos: Pedido[];
  filtros: Condicion[];
  orden: Orden[];
  limite?: number;
  salto?: number;
}

/** Operators that compare a column with one bound value. */
export const COMPARACIONES = {
  eq: '=',
  neq: '<>',
  gt: '>',
  gte: '>=',
  lt: '<',
  lte: '<=',
  like: 'like',
  ilike: 'ilike',
  isdistinct: 'is distinct from',
  cs: '@>',
  cd: '<@',
  ov: '&&',
} as const;

/**
 * `Sentencia` writes these words into the SQL instead of binding them, so this list decides what
 * may get there; `not_null` becomes `not null`.
 */
const ESTADOS_DE_IS = ['null', 'not_null', 'true', 'false', 'unknown'];

type Operador = keyof typeof COMPARACIONES | 'in' | 'is';

/**
 * The closing dot settles on a whole operator: in `gte.5`, `gt` is tried first, fails at the `e`
 * and gives way to `gte`.
 */
const OPERADOR = new RegExp(
  `(not\\.)?(${[...Object.keys(COMPARACIONES), 'in', 'is'].join('|')})(?:\\((any|all)\\))?\\.`,
);

/**
 * Types a column may be read as; any other name stays out of the statement. No JSON: a stored text of
 * brackets would be read as one nested without end.
 */
const TIPOS = new Set(
  'text varchar int int2 int4 int8 integer smallint bigint numeric float4 float8 bool boolean date time timestamp timestamptz uuid'.split(
    ' ',
  ),
);

/**
 * Builds new arrays each time, since filters are pushed into them; shared ones would mix the
 * filters of different queries.
 */
const consultaVacia = (): Consulta => ({ pedidos: [], filtros: [], orden: [] });

function leerCampo(lector: Lector): Campo {
  const campo: Campo = { columna: lector.nombre(), camino: [] };
  for (;;) {
    const flecha = lector.tomar(/->>?/)?.[0];
    if (!flecha) return campo;
    if (campo.camino.length === HONDURA_MAXIMA) throw malEscrita('Ese camino es demasiado largo.');
    const texto = lector.entreComillas();
    // An unquoted key ends at the next arrow or at punctuation that the grammar uses; a key
    // holding such signs has to be quoted.
    const llave = texto ?? lector.tomar(/(?:(?!->|::)[^,().:])+/)?.[0];
    if (llave === undefined) throw lector.falta('una llave');
    // Only unquoted digits become a position: `->0` looks up element 0, `->"0"` the key `0`. Nine
    // digits at most keep the number within the `int` that `Sentencia` casts it to.
    campo.camino.push({
      comoTexto: flecha === '->>',
      llave: texto === null && /^-?\d{1,9}$/.test(llave) ? Number(llave) : llave,
    });
  }
}

/**
 * The last key that is text names the result: `datos->a->0` is called `a`, and `datos->0` is
 * called `datos`.
 */
const nombreDe = ({ columna, camino }: Campo) =>
  String(camino.findLast(({ llave }) => typeof llave === 'string')?.llave ?? columna);

function leerPedido(lector: Lector): Pedido {
  if (lector.toma('*')) return { tipo: 'todo' };
  let campo = leerCampo(lector);
  let alias: string | undefined;
  // What was read as a field turns out to be the alias, as in `total:precio`. A double colon is
  // left for the cast further down.
  if (lector.tomar(/:(?!:)/)) {
    alias = nombreDe(campo);
    campo = leerCampo(lector);
  }
  // `inner` and `left` say how to join; the first other mark is the hint. In
  // `clientes!fk!inner(*)` the hint is `fk` and rows without a match drop out.
  const marcas: string[] = [];
  while (lector.toma('!')) marcas.push(lector.nombre());
  // The lookahead consumes nothing, so `lista` still finds its opening parenthesis.
  const dentro = lector.tomar(/(?=\()/) && lector.lista(() => leerPedido(lector));
  if (dentro) {
    return {
      tipo: 'encaje',
      nombre: campo.columna,
      alias: alias ?? campo.columna,
      pista: marcas.find((marca) => marca !== 'inner' && marca !== 'left'),
      exigido: marcas.includes('inner'),
      consulta: { ...consultaVacia(), pedidos: dentro },
    };
  }
  const como = lector.toma('::') ? lector.nombre() : undefined;
  if (como && !TIPOS.has(como)) throw malEscrita(`No se puede leer una columna como «${como}».`);
  return { tipo: 'campo', campo, alias: alias ?? nombreDe(campo), como };
}

function leerPedidos(texto: string): Pedido[] {
  // The added parentheses let the outermost list be read just like a nested one.
  const lector = new Lector(`(${texto})`);
  const pedidos = lector.lista(() => leerPedido(lector));
  lector.fin();
  return pedidos;
}

const elementoDe = (lector: Lector) => () =>
  lector.entreComillas() ?? lector.tomar(/[^,)]*/)?.[0] ?? '';

function leerComparacion(campo: Campo, lector: Lector, leerValor: () => string): Condicion {
  const hallado = lector.tomar(OPERADOR);
  if (!hallado) throw lector.falta('un operador');
  const [, no, operador, varios] = hallado as unknown as [
    string,
    string | undefined,
    Operador,
    'any' | 'all' | undefined,
  ];
  const valor = operador === 'in' ? lector.lista(elementoDe(lector)) : leerValor();
  if (operador === 'is' && !ESTADOS_DE_IS.includes(String(valor).toLowerCase())) {
    throw malEscrita(`«is» no conoce «${valor}».`);
  }
  return { tipo: 'campo', no: !!no, campo, operador, varios, valor };
}

/** One part of `or=(…)`: a comparison, or another `and(…)`, `or(…)`. */
function leerParte(lector: Lector): Condicion {
  // Without a parenthesis right after it, `and` or `or` is read as a column name.
  const grupo = lector.tomar(/(not\.)?(and|or)(?=\()/);
  if (grupo) {
    const partes = lector.lista(() => leerParte(lector));
    return { tipo: grupo[2] as 'and' | 'or', no: !!grupo[1], partes };
  }
  const campo = leerCampo(lector);
  lector.exige('.');
  // A list in braces, `cs.{a,b}`, keeps its commas.
  return leerComparacion(
    campo,
    lector,
    () => lector.entreComillas() ?? lector.tomar(/\{[^}]*\}|[^,)]*/)?.[0] ?? '',
  );
}

function leerOrden(texto: string): Orden[] {
  const lector = new Lector(`(${texto})`);
  const orden = lector.lista((): Orden => {
    const campo = leerCampo(lector);
    // The direction comes before the nulls, as in `fecha.desc.nullslast`; with neither, the order
    // ascends and PostgreSQL places the nulls.
    const sentido = lector.tomar(/\.(asc|desc)/)?.[1];
    const nulos = lector.tomar(/\.nulls(first|last)/)?.[1] as Orden['nulos'];
    return { campo, desciende: sentido === 'desc', nulos };
  });
  lector.fin();
  return orden;
}

function leerCuenta(texto: string): number {
  const cuenta = Number(texto);
  // The digits are tested too because `Number` alone would take an empty text as 0 and accept
  // `1e3`.
  if (!/^\d+$/.test(texto) || !Number.isSafeInteger(cuenta)) {
    throw malEscrita(`«${texto}» no es una cantidad de filas.`);
  }
  return cuenta;
}

/** The query itself, or that of the related table which a name with dots points to. */
function consultaDe(consulta: Consulta, camino: string[]): Consulta {
  // Goes one level down per name, by alias or by table, and the first match wins. An empty path
  // answers the query itself.
  return camino.reduce((dentro, nombre) => {
    const encaje = dentro.pedidos.find(
      (p): p is Encaje => p.tipo === 'encaje' && (p.alias === nombre || p.nombre === nombre),
    );
    if (!encaje) throw malEscrita(`«${nombre}» no está entre lo que se pide.`);
    return encaje.consulta;
  }, consulta);
}

/** Reads everything in the address; what `ajenos` names means something else to the caller. */
export function leerConsulta(parametros: URLSearchParams, ajenos: string[] = []): Consulta {
  const consulta = consultaVacia();
  consulta.pedidos = leerPedidos(parametros.get('select') || '*');
  for (const [llave, texto] of parametros) {
    if (llave === 'select' || ajenos.includes(llave)) continue;
    const lector = new Lector(llave);
    const camino: string[] = [];
    for (;;) {
      // Takes table names up to the last dot, but leaves a final `not.and` or `not.or` whole:
      // `clientes.not.or` gives the path `clientes` and the group `not.or`.
      const tramo = lector.tomar(/(?!not\.(?:and|or)$)([\p{L}\p{N}_$ ]+|"[^"]*")\./u)?.[1];
      if (!tramo) break;
      camino.push(tramo.replaceAll('"', ''));
    }
    // Without the end anchor, `order` would be taken for `or`.
    const grupo = lector.tomar(/(not\.)?(and|or)$/);
    const en = consultaDe(consulta, camino);
    if (grupo) {
      const valor = new Lector(texto);
      const partes = valor.lista(() => leerParte(valor));
      valor.fin();
      en.filtros.push({ tipo: grupo[2] as 'and' | 'or', no: !!grupo[1], partes });
      continue;
    }
    const campo = leerCampo(lector);
    lector.fin();
    // A repeated `order`, `limit` or `offset` replaces the earlier one, whereas filters
    // accumulate. Columns with these names can be compared only inside a group, such as
    // `or=(limit.eq.5)`.
    if (campo.columna === 'order') en.orden = leerOrden(texto);
    else if (campo.columna === 'limit') en.limite = leerCuenta(texto);
    else if (campo.columna === 'offset') en.salto = leerCuenta(texto);
    else {
      const valor = new Lector(texto);
      // Outside a group nothing follows the value, so commas and parentheses belong to it.
      en.filtros.push(leerComparacion(campo, valor, () => valor.resto()));
      valor.fin();
    }
  }
  return consulta;
}

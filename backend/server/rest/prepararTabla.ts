/*
 * Turns a request on a table into one SQL statement and its values: reads, inserts with or without
 * conflict handling, updates and deletes. A write becomes one or more `with` items whose returned
 * rows feed the final select, so writing and answering happen in the same statement. Each builder
 * creates one `Sentencia` and passes it along, because the values it gathers must belong to the
 * text that names them.
 */
import { type Catalogo, type Relacion, relacionDe, tipoDeColumna } from './catalogo';
import { malEscrita, Rehusada } from './errores';
import { Lector } from './Lector';
import { type Consulta, leerConsulta } from './leerConsulta';
import {
  acotar,
  devuelveFilas,
  type Json,
  leerCuerpo,
  type Peticion,
  type Preparada,
  pideCuenta,
  registro,
  terminar,
} from './preparada';
import { id, Sentencia } from './Sentencia';

function leer(catalogo: Catalogo, peticion: Peticion): Preparada {
  const sentencia = new Sentencia(catalogo);
  const fuente = sentencia.tabla(peticion.nombre);
  const consulta = acotar(leerConsulta(peticion.parametros), peticion);
  return {
    ...terminar(sentencia, peticion, { fuente, consulta }),
    estado: 200,
    salto: consulta.salto ?? 0,
    soloLectura: true,
  };
}

/** Wraps writes, each named in turn, into a statement that answers the rows written. */
function escribir(
  sentencia: Sentencia,
  peticion: Peticion,
  escrituras: string[],
  consulta: Consulta,
  { estado, t }: { estado: 200 | 201; t?: string },
): Preparada {
  // An update also has the record `r` in scope, so a bare `*` would return its columns too; `t.*`
  // keeps to the table's. When no rows are wanted, `1` is enough to count them.
  const conFilas = devuelveFilas(peticion);
  const escritas = conFilas ? `${t ? `${t}.` : ''}*` : '1';
  const con = `with ${escrituras
    .map((sql, i) => `w${i} as (${sql} returning ${escritas})`)
    .join(', ')}`;
  // `union all` keeps rows that happen to be equal, so the count matches what was written.
  const juntas = `(${escrituras.map((_, i) => `select * from w${i}`).join(' union all ')})`;
  const comun = { salto: 0, soloLectura: false };
  if (!conFilas) {
    const total = pideCuenta(peticion) ? ', count(*) as total' : '';
    return {
      sql: `${con} select '' as cuerpo, count(*) as filas${total} from ${juntas} w`,
      valores: sentencia.valores,
      estado: estado === 200 ? 204 : estado,
      ...comun,
    };
  }
  // The written rows stand in for the table but keep its description, so columns and related rows
  // can be asked of them as in a read.
  const fuente = { ...sentencia.tabla(peticion.nombre), sql: juntas };
  // The filters have chosen the rows to write; what they became need not match any more.
  const elegidas = { ...consulta, filtros: [] };
  return {
    ...terminar(sentencia, peticion, { con, fuente, consulta: elegidas }),
    estado,
    ...comun,
  };
}

function leerNombres(texto: string): string[] {
  const lector = new Lector(`(${texto})`);
  const nombres = lector.lista(() => lector.nombre());
  lector.fin();
  return nombres;
}

/**
 * Rows that bring the same columns are inserted together. Normally that is all of them: a column
 * that some row lacks is null there. With `missing=default` it takes its default instead.
 */
function gruposDeFilas(filas: Json[], { columnas: suyas }: Relacion, peticion: Peticion) {
  const { parametros, prefiere } = peticion;
  const nombradas = parametros.get('columns');
  const columnas = [
    ...new Set(nombradas ? leerNombres(nombradas) : filas.flatMap((fila) => Object.keys(fila))),
  ];
  // As many made-up names as rows would be compared for each row.
  for (const columna of columnas) tipoDeColumna(suyas, columna);
  // With `missing=default`, `[{id, nombre}, {id, precio}]` gives two groups, holding rows 1 and 2.
  // Numbers start at 1 to match `with ordinality`. Filtering the shared `columnas` fixes the
  // order, so rows with the same keys in another order still fall together.
  const grupos = new Map<string, { columnas: string[]; filas: number[] }>();
  filas.forEach((fila, i) => {
    const propias = prefiere.has('missing=default')
      ? columnas.filter((columna) => Object.hasOwn(fila, columna))
      : columnas;
    const llave = JSON.stringify(propias);
    if (!grupos.has(llave)) grupos.set(llave, { columnas: propias, filas: [] });
    grupos.get(llave)!.filas.push(i + 1);
  });
  // Each becomes a statement within the statement.
  if (grupos.size > 100) throw malEscrita('Las filas traen columnas demasiado distintas entre sí.');
  return [...grupos.values()];
}

/**
 * Gives the text to append to an insert, or nothing if no resolution was asked. The columns in
 * `on_conflict` take the place of the table's key, and ignoring wins if both resolutions are
 * present.
 */
function alChocar({ nombre, columnas, clave }: Relacion, peticion: Peticion, escritas: string[]) {
  const { parametros, prefiere } = peticion;
  const ignora = prefiere.has('resolution=ignore-duplicates');
  if (!ignora && !prefiere.has('resolution=merge-duplicates')) return '';
  const nombradas = parametros.get('on_conflict');
  const llave = nombradas ? leerNombres(nombradas) : clave;
  for (const columna of llave) tipoDeColumna(columnas, columna);
  if (!llave.length) throw malEscrita(`«${nombre}» no tiene clave: falta «on_conflict».`);
  // `excluded` is the row that could not go in. Columns that were not sent are left out, so
  // merging `{id: 1, precio: 1}` leaves `nombre` as it was.
  const cambios = escritas.map((c) => `${id(c)} = excluded.${id(c)}`).join(', ');
  return ` on conflict (${llave.map(id).join(', ')}) do ${
    ignora || !cambios ? 'nothing' : `update set ${cambios}`
  }`;
}

function insertar(catalogo: Catalogo, peticion: Peticion): Preparada {
  const relacion = relacionDe(catalogo, peticion.nombre);
  const sentencia = new Sentencia(catalogo);
  const { sql: tabla } = sentencia.tabla(peticion.nombre);
  const leido = leerCuerpo(peticion);
  // A lone object becomes a list of one, while `leido` still tells which of the two shapes the
  // body has.
  const filas = [leido].flat();
  // An empty list writes nothing, yet it answers 201 like any other insert, through a plain
  // select.
  if (!filas.length) {
    const cuerpo = devuelveFilas(peticion) ? '[]' : '';
    const sql = 'select $1 as cuerpo, 0 as filas';
    return { sql, valores: [cuerpo], estado: 201, salto: 0, soloLectura: true };
  }
  const grupos = gruposDeFilas(filas, relacion, peticion);
  // A value that the statement never names is refused with it.
  const cuerpo =
    grupos.some(({ columnas }) => columnas.length) && sentencia.valor(peticion.cuerpo || '{}');
  const escrituras = grupos.map(({ columnas, filas: numeros }) => {
    if (!columnas.length) {
      // A row of defaults alone has no column to select.
      if (filas.length === 1) return `insert into ${tabla} default values`;
      throw malEscrita('Una de varias filas está vacía.');
    }
    const nombres = columnas.map(id).join(', ');
    const deTodas = `json_to_record${Array.isArray(leido) ? 'set' : ''}(${cuerpo})`;
    // With several groups each insert reads the whole body again and takes its own rows by
    // position. Several groups imply several rows, so the body is then an array.
    const origen =
      grupos.length === 1
        ? registro(deTodas, relacion.columnas, columnas)
        : `json_array_elements(${cuerpo}) with ordinality e(fila, n), ${registro('json_to_record(fila)', relacion.columnas, columnas)}
            where n = any (${sentencia.valor(numeros)}::int[])`;
    return `insert into ${tabla} (${nombres}) select ${columnas.map((c) => `r.${id(c)}`).join(', ')}
      from ${origen}${alChocar(relacion, peticion, columnas)}`;
  });
  const consulta = leerConsulta(peticion.parametros, ['columns', 'on_conflict']);
  return escribir(sentencia, peticion, escrituras, consulta, { estado: 201 });
}

function cambiar(catalogo: Catalogo, peticion: Peticion): Preparada {
  const sentencia = new Sentencia(catalogo);
  const fuente = sentencia.tabla(peticion.nombre);
  const consulta = leerConsulta(peticion.parametros, ['columns']);
  // Without this an update or delete with no filters would reach the whole table.
  if (!consulta.filtros.length) {
    throw new Rehusada(400, '21000', 'Falta decir a qué filas se refiere el cambio.');
  }
  const t = sentencia.nuevoAlias();
  // Called while the statement is put together, so in an update the body has been checked by then.
  const donde = () =>
    consulta.filtros.map((filtro) => sentencia.condicion(t, fuente, filtro)).join(' and ');
  if (peticion.metodo === 'DELETE') {
    const sql = `delete from ${fuente.sql} as ${t} where ${donde()}`;
    return escribir(sentencia, peticion, [sql], consulta, { estado: 200, t });
  }
  const nuevas = leerCuerpo(peticion);
  if (Array.isArray(nuevas)) throw malEscrita('Un cambio es un objeto, no una lista.');
  const columnas = Object.keys(nuevas);
  if (!columnas.length) throw malEscrita('El cambio no trae ninguna columna.');
  const origen = registro(
    `json_to_record(${sentencia.valor(peticion.cuerpo)})`,
    fuente.columnas,
    columnas,
  );
  const cambios = columnas.map((c) => `${id(c)} = r.${id(c)}`).join(', ');
  // The body is a single record, so no condition joins it to the table: each row chosen by the
  // filters takes the same new values.
  const sql = `update ${fuente.sql} as ${t} set ${cambios} from ${origen} where ${donde()}`;
  return escribir(sentencia, peticion, [sql], consulta, { estado: 200, t });
}

export function prepararTabla(catalogo: Catalogo, peticion: Peticion): Preparada {
  if (peticion.metodo === 'GET' || peticion.metodo === 'HEAD') return leer(catalogo, peticion);
  if (peticion.metodo === 'POST') return insertar(catalogo, peticion);
  // Whatever is neither a read nor a POST arrives here; DELETE is told apart inside, and the rest
  // are updates.
  return cambiar(catalogo, peticion);
}

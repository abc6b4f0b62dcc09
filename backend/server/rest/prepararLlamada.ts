/*
 * Turns a call to a database procedure into one SQL statement and its values. A POST brings the
 * arguments in its JSON body, other methods in the URL, and the names sent pick one procedure
 * among those that share the name. If that procedure has known columns, its rows go through the
 * same query reading and finishing as a table's; otherwise the body is put together here.
 */
import type { Catalogo, Procedimiento } from './catalogo';
import { Desconocida, malEscrita, Rehusada } from './errores';
import { leerConsulta } from './leerConsulta';
import { acotar, leerCuerpo, type Peticion, type Preparada, registro, terminar } from './preparada';
import { id, Sentencia } from './Sentencia';

function elegirProcedimiento(
  { procedimientos }: Catalogo,
  nombre: string,
  trae: (argumento: string) => boolean,
  pedidos: string[] | null,
): Procedimiento {
  // `{a: 1}` fits `sumar(a, b default 10)`; `{c: 1}` does not, since `a` is missing and `c` is
  // unknown. With `pedidos` null, unknown names are let through, because in a URL they may be
  // filters.
  const hallados = procedimientos.filter(
    ({ nombre: n, argumentos }) =>
      n === nombre &&
      argumentos.every((a) => a.opcional || trae(a.nombre)) &&
      (pedidos ?? []).every((p) => argumentos.some((a) => a.nombre === p)),
  );
  if (hallados.length === 1) return hallados[0]!;
  if (hallados.length) {
    throw new Rehusada(300, 'PGRST203', `Hay varios procedimientos «${nombre}» con esos datos.`);
  }
  const con = pedidos?.length ? ` con ${pedidos.join(', ')}` : '';
  throw new Desconocida(404, 'PGRST202', `No existe el procedimiento «${nombre}»${con}.`);
}

export function prepararLlamada(catalogo: Catalogo, peticion: Peticion): Preparada {
  const { nombre, parametros } = peticion;
  const porDireccion = peticion.metodo !== 'POST';
  const traidos = porDireccion ? Object.fromEntries(parametros) : leerCuerpo(peticion);
  if (Array.isArray(traidos)) throw malEscrita('Los datos de un procedimiento son un objeto.');
  const procedimiento = elegirProcedimiento(
    catalogo,
    nombre,
    (argumento) => Object.hasOwn(traidos, argumento),
    porDireccion ? null : Object.keys(traidos),
  );
  // Arguments left out of the call keep the defaults that the procedure declares.
  const argumentos = procedimiento.argumentos.filter((a) => Object.hasOwn(traidos, a.nombre));
  const sentencia = new Sentencia(catalogo);

  let de = '';
  if (argumentos.length) {
    // A POST body is passed on as written: parsing it and writing it again would turn `1.10` into
    // `1.1`.
    const json = porDireccion ? JSON.stringify(traidos) : peticion.cuerpo;
    const tipos = Object.fromEntries(argumentos.map((a) => [a.nombre, a.tipo]));
    de = registro(`json_to_record(${sentencia.valor(json)})`, tipos, Object.keys(tipos));
  }
  const llamada = `public.${id(nombre)}(${argumentos.map((a) => `${id(a.nombre)} => r.${id(a.nombre)}`).join(', ')})`;
  const comun = { salto: 0, soloLectura: porDireccion || procedimiento.soloLee };
  const { columnas, esConjunto, esNada, relacion } = procedimiento;

  if (columnas) {
    // Arguments in the URL are set apart so that they are not read as filters.
    const ajenos = porDireccion ? argumentos.map((a) => a.nombre) : [];
    const consulta = acotar(leerConsulta(parametros, ajenos), peticion);
    const con = `with w as materialized (select f.* from ${de && `${de}, `}${llamada} as f)`;
    const fuente = { sql: 'w', columnas, relacion: relacion ?? undefined };
    const unaSola = peticion.unaSola || !esConjunto;
    const { sql, valores } = terminar(
      sentencia,
      { ...peticion, unaSola },
      { con, fuente, consulta },
    );
    return { ...comun, sql, valores, estado: 200, salto: consulta.salto ?? 0 };
  }
  // `string_agg` skips nulls and gives null for no rows, so a null value becomes the text `null`
  // and an empty set becomes `[]`.
  const uno = `string_agg(coalesce(privado.contada(to_json(valor), 0)::text, 'null'), ',')`;
  const valor = esConjunto ? `'[' || coalesce(${uno}, '') || ']'` : uno;
  return {
    ...comun,
    sql: `with w as materialized (select ${llamada} as valor ${de && `from ${de}`})
      select ${esNada ? `''` : valor} as cuerpo, count(*) as filas from w`,
    valores: sentencia.valores,
    estado: esNada ? 204 : 200,
  };
}

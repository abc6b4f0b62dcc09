/*
 * Answers HTTP calls on tables and procedures by turning each into an SQL statement and running it
 * as the caller. Both routes give `atender` their own preparer; it checks the token, reads the
 * request into a plain object and hands over to `ejecutar`, which prepares the SQL from the
 * current catalogue and runs it in a transaction. The catalogue is shared by the requests of one
 * mounting and can lag behind the database, so a failure that hints at this renews it and runs the
 * call once more. Refusals travel as thrown errors until `atender` makes responses of them.
 */
import { Hono } from 'hono';
import type { Persona } from '../base';
import type { Contexto } from '../contexto';
import { fichaDe, leerFicha } from '../fichas';
import { type Catalogo, seguirCatalogo } from './catalogo';
import { Desconocida, Rehusada, rehusadaDe } from './errores';
import type { Peticion, Preparada } from './preparada';
import { prepararLlamada } from './prepararLlamada';
import { prepararTabla } from './prepararTabla';

interface Resultado {
  cuerpo: string | null;
  filas: number;
  total?: number;
}

/** The database says that a name, a type or what a function does is not what the catalogue remembers. */
const CATALOGO_VIEJO = ['25006', '42703', '42704', '42804', '42883', '42P01', '42P10'];

/**
 * Reads the body once, into a string: a request's stream cannot be read twice, and `atender` may
 * run the call again. A `range` of `items=0-9` is kept as `0-9`.
 */
async function leerPeticion(request: Request, nombre: string): Promise<Peticion> {
  const { headers, method: metodo } = request;
  const esquema = headers.get('content-profile') ?? headers.get('accept-profile') ?? 'public';
  if (esquema !== 'public') {
    throw new Rehusada(406, 'PGRST106', `El esquema «${esquema}» no se atiende aquí.`);
  }
  return {
    metodo,
    nombre,
    parametros: new URL(request.url).searchParams,
    cuerpo: metodo === 'POST' || metodo === 'PATCH' ? await request.text() : '',
    prefiere: new Set((headers.get('prefer') ?? '').split(',').map((p) => p.trim())),
    rango: headers.get('range')?.replace(/^items=/, ''),
    unaSola: !!headers.get('accept')?.startsWith('application/vnd.pgrst.object'),
  };
}

function respuesta({ estado, salto }: Preparada, { cuerpo, filas, total }: Resultado): Response {
  // An offset equal to the total passes, so an empty table can be asked from row 0; only one
  // beyond it is refused.
  if (total !== undefined && salto > total) {
    throw new Rehusada(416, 'PGRST103', 'Ya no hay tantas filas.', `Hay ${total}.`);
  }
  // The end is inclusive: offset 20 with 10 rows gives `20-29`. With no rows the end would fall
  // before the start, hence `*`.
  const tramo = filas ? `${salto}-${salto + filas - 1}` : '*';
  const parcial = estado === 200 && total !== undefined && filas < total;
  return new Response(estado === 204 ? null : cuerpo, {
    status: parcial ? 206 : estado,
    headers: {
      'content-range': `${tramo}/${total ?? '*'}`,
      ...(cuerpo && {
        'content-type': 'application/json; charset=utf-8',
        // Tells what is too short to be worth compressing.
        'content-length': String(Buffer.byteLength(cuerpo)),
      }),
    },
  });
}

/** Tables and procedures, mounted at `/rest/v1`. */
export function rutasDeTablas({ base, ajustes }: Contexto): Hono {
  const rutas = new Hono();
  const catalogo = seguirCatalogo(base);

  async function atender(
    request: Request,
    nombre: string,
    preparar: (catalogo: Catalogo, peticion: Peticion) => Preparada,
  ): Promise<Response> {
    const persona = await leerFicha(ajustes, fichaDe(request));
    if (persona instanceof Response) return persona;
    try {
      const peticion = await leerPeticion(request, nombre);
      try {
        return await ejecutar(persona, peticion, preparar);
      } catch (error) {
        const { code } = error as { code?: string };
        const puedeSerNuevo = error instanceof Desconocida || CATALOGO_VIEJO.includes(code ?? '');
        // Unless `renovar` answers yes, the first error stands. The second run is outside the
        // inner `try`, so its failure goes to the outer one and cannot loop.
        if (!puedeSerNuevo || !(await catalogo.renovar())) throw error;
        return await ejecutar(persona, peticion, preparar);
      }
    } catch (error) {
      return rehusadaDe(error, persona.rol === 'anon').respuesta();
    }
  }

  async function ejecutar(
    persona: Persona,
    peticion: Peticion,
    preparar: (catalogo: Catalogo, peticion: Peticion) => Preparada,
  ): Promise<Response> {
    const preparada = preparar(await catalogo.actual(), peticion);
    const { sql, valores, soloLectura } = preparada;
    return base.como(
      persona,
      async (tx) => {
        // Comes first in the same transaction: if it raises, the prepared statement never runs.
        await tx.consulta('select public.revisar_sesion()');
        const [resultado] = await tx.consulta<Resultado>(sql, valores);
        // Thrown inside the transaction: a write that hit another number of rows leaves nothing.
        if (peticion.unaSola && resultado!.filas !== 1) {
          const details = `The result contains ${resultado!.filas} rows`;
          const cuantas = resultado!.filas ? 'más de una fila' : 'ninguna fila';
          throw new Rehusada(406, 'PGRST116', `Se encontró ${cuantas}.`, details);
        }
        return respuesta(preparada, resultado!);
      },
      { soloLectura },
    );
  }

  rutas.on(['GET', 'HEAD', 'POST'], '/rpc/:nombre', (c) =>
    atender(c.req.raw, c.req.param('nombre'), prepararLlamada),
  );
  rutas.on(['GET', 'HEAD', 'POST', 'PATCH', 'DELETE'], '/:nombre', (c) =>
    atender(c.req.raw, c.req.param('nombre'), prepararTabla),
  );
  return rutas;
}

import { Hono } from 'hono';
import type { Consultable, Fila } from './base';

/**
 * A simulator's table by HTTP, for browser tests: `POST` adds a row (or a list of them), `GET` answers
 * them newest first, `DELETE` clears. Only the named columns are taken from outside.
 */
export function tablaDeSimulador(base: Consultable, tabla: string, columnas: string[]): Hono {
  const rutas = new Hono();
  rutas.get('/', async (c) =>
    c.json(await base.consulta(`select * from ${tabla} order by id desc`)),
  );
  rutas.delete('/', async (c) => {
    await base.consulta(`delete from ${tabla}`);
    return c.body(null, 204);
  });
  rutas.post('/', async (c) => {
    const cuerpo: Fila | Fila[] = await c.req.json();
    const filas: Fila[] = [];
    for (const fila of [cuerpo].flat()) {
      const propias = columnas.filter((columna) => fila[columna] !== undefined);
      const [nueva] = await base.consulta(
        `insert into ${tabla} (${propias.join(', ')})
         values (${propias.map((_, i) => `$${i + 1}`).join(', ')}) returning *`,
        propias.map((columna) => fila[columna]),
      );
      filas.push(nueva!);
    }
    return c.json(Array.isArray(cuerpo) ? filas : filas[0], 201);
  });
  return rutas;
}

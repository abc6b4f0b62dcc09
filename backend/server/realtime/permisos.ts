import type { Persona } from '../base';
import type { Contexto } from '../contexto';
import { personaConSesion } from '../fichas';
import type { Seguimiento } from './canal';
import { esTexto } from './mensaje';
import { filtroValido } from './repartirCambios';

/** Each is work at every row change; a phone has a handful. */
const SEGUIMIENTOS_MAXIMOS = 20;
let ultimoId = 0;

/** A refusal, in words for the client. */
export class Rechazo extends Error {}

/** Whose token it is. */
export async function quien(contexto: Contexto, ficha: string): Promise<Persona> {
  const persona = await personaConSesion(contexto, ficha);
  if (persona instanceof Response) throw new Rechazo((await persona.json()).message);
  return persona;
}

/** Asks the policies of `realtime.messages`, as a hosted project does: may this row be read? */
export async function puedeOir(
  { base }: Contexto,
  persona: Persona,
  tema: string,
): Promise<boolean> {
  let oye = false;
  const deshacer = new Error('rollback');
  await base
    .transaccion(async (tx) => {
      await tx.consulta(
        `insert into realtime.messages (topic, extension, private) values ($1, 'broadcast', true)`,
        [tema],
      );
      await tx.consulta(
        `select set_config('realtime.topic', $1, true), set_config('request.jwt.claims', $2, true),
                set_config('role', $3, true)`,
        [tema, JSON.stringify({ role: persona.rol, ...persona.claims }), persona.rol],
      );
      const vistas = await tx.consulta('select from realtime.messages where topic = $1', [tema]);
      oye = vistas.length > 0;
      throw deshacer;
    })
    .catch((error) => {
      if (error !== deshacer) throw error;
    });
  return oye;
}

/** The row changes that were asked for, if all of them are published. */
export async function seguimientosDe(
  { base }: Contexto,
  pedidos: Omit<Seguimiento, 'id'>[],
): Promise<Seguimiento[]> {
  const sanos =
    Array.isArray(pedidos) &&
    pedidos.length <= SEGUIMIENTOS_MAXIMOS &&
    pedidos.every((p) => [p?.event, p?.schema, p?.table, p?.filter ?? ''].every(esTexto));
  if (!sanos) throw new Rechazo('No se entiende qué cambios se piden.');
  const publicadas = await base.consulta<{ tabla: string }>(
    `select tablename as tabla from pg_publication_tables
      where pubname = 'supabase_realtime' and schemaname = 'public'`,
  );
  return pedidos.map(({ event, schema, table, filter }) => {
    if (schema !== 'public' || !publicadas.some(({ tabla }) => tabla === table)) {
      throw new Rechazo(`Los cambios de ${schema}.${table} no se publican.`);
    }
    if (!filtroValido(filter)) throw new Rechazo(`El filtro ${filter} no se admite.`);
    return { id: ++ultimoId, event, schema, table, filter };
  });
}

import type { Base, Persona } from '../base';
import { type Canal, estaVigente, type Seguimiento, type TipoDeCambio } from './canal';

/** What the trigger tells: enough to find the row and the border of its business. */
export interface Cambio {
  tabla: string;
  tipo: TipoDeCambio;
  id: string;
  company_id: string;
  instante: string;
}

const FILTRO = /^(id|company_id)=eq\.(.+)$/;

export const filtroValido = (filtro: string | undefined) => !filtro || FILTRO.test(filtro);

function leToca({ event, table, filter }: Seguimiento, cambio: Cambio): boolean {
  if (table !== cambio.tabla || (event !== '*' && event !== cambio.tipo)) return false;
  const [, columna, valor] = FILTRO.exec(filter ?? '') ?? [];
  return !columna || cambio[columna as 'id' | 'company_id'] === valor?.toLowerCase();
}

/** The row as this person may see it now; of a deleted one only its id, for every member of the business. */
async function loQueVe(base: Base, persona: Persona, { tabla, tipo, id }: Cambio) {
  if (tipo === 'DELETE') return { old_record: { id } };
  // The name comes from the trigger, not from a client.
  const [fila] = await base.como(persona, (tx) =>
    tx.consulta<{ fila: object }>(
      `select row_to_json(t) as fila from public."${tabla}" t where id = $1 and privado.sesion_abierta()`,
      [id],
    ),
  );
  if (!fila) return null;
  return tipo === 'UPDATE' ? { record: fila.fila, old_record: { id } } : { record: fila.fila };
}

/**
 * The open sessions of a business's people. Asked once for each change: whoever listens may be anybody,
 * and what each person sees is a transaction of its own.
 */
async function sesionesDe(base: Base, negocio: string): Promise<Set<unknown>> {
  const sesiones = await base.consulta(
    `select id from auth.sessions where user_id in (
       select owner_id from public.companies where id = $1
       union all select user_id from public.company_users where company_id = $1 and is_active)`,
    [negocio],
  );
  return new Set(sesiones.map(({ id }) => id));
}

/** Hands one row change to every channel that follows it and whose person may see the row. */
export async function repartirCambio(base: Base, canales: Iterable<Canal>, cambio: Cambio) {
  const atentos = [...canales].flatMap((canal) => {
    const ids = canal.seguimientos.filter((s) => leToca(s, cambio)).map((s) => s.id);
    if (!ids.length) return [];
    if (estaVigente(canal)) return [{ canal, ids }];
    canal.interrumpir();
    return [];
  });
  if (!atentos.length) return;
  const suyas = await sesionesDe(base, cambio.company_id);
  const vistas = new Map<unknown, ReturnType<typeof loQueVe>>();
  for (const { canal, ids } of atentos) {
    const quien = canal.persona.claims.session_id;
    if (!suyas.has(quien)) continue;
    const vista = vistas.get(quien) ?? loQueVe(base, canal.persona, cambio);
    vistas.set(quien, vista);
    const visto = await vista.catch(() => null);
    if (!visto) continue;
    canal.mandar('postgres_changes', {
      ids,
      data: {
        schema: 'public',
        table: cambio.tabla,
        type: cambio.tipo,
        commit_timestamp: cambio.instante,
        // Without column types the client passes the values on as they are.
        columns: [],
        errors: null,
        ...visto,
      },
    });
  }
}

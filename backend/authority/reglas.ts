/*
 * Decides how the service behaves towards a sender, by rules kept in simulador.hacienda. Each
 * function picks the newest rule that applies and spends one of its answers in the same statement.
 * A rule that has reached 0 is passed over, which lets an older one apply again.
 */
import type { Consultable } from '@/backend/server/base';

export interface Regla {
  modo:
    | 'acepta'
    | 'rechaza'
    | 'sin_respuesta'
    | 'credenciales'
    | 'acepta_y_calla'
    | 'acepta_y_corta';
  codigo_msg: string | null;
  descripcion_msg: string | null;
  observaciones: string[];
  demora_ms: number;
}

const SIN_REGLA: Regla = {
  modo: 'acepta',
  codigo_msg: null,
  descripcion_msg: null,
  observaciones: [],
  demora_ms: 0,
};

/**
 * A null company_id concerns every sender. A null `veces` never runs out, since null minus one
 * stays null and is distinct from 0.
 */
const DE_ESTE_NIT = `(company_id is null or company_id in (
  select id from public.companies where regexp_replace(nit, '\\D', '', 'g') = $1))
  and veces is distinct from 0`;

/** Uses up one answer of the newest rule that concerns the sender. */
export async function reglaPara(
  base: Consultable,
  nit: string,
  para: 'dte' | 'evento' | 'consulta',
): Promise<Regla> {
  // A 'credenciales' rule loses nothing here; entradaNegada is what spends it.
  const [regla] = await base.consulta<Regla>(
    `update simulador.hacienda set veces = veces - (modo <> 'credenciales')::int
      where id = (select id from simulador.hacienda where ${DE_ESTE_NIT} and para = $2
                   order by id desc limit 1)
      returning *`,
    [nit, para],
  );
  return regla ?? SIN_REGLA;
}

/** Whether this login is to be refused; each refusal uses up one answer. */
export async function entradaNegada(base: Consultable, nit: string): Promise<boolean> {
  const negadas = await base.consulta(
    `update simulador.hacienda set veces = veces - 1
      where id = (select id from simulador.hacienda where ${DE_ESTE_NIT} and modo = 'credenciales'
                   order by id desc limit 1)
      returning id`,
    [nit],
  );
  return negadas.length > 0;
}

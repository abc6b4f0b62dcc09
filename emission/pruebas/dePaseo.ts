/*
 * Gives the random walks their seeds, their draws and a world to walk through. `dePaseo` quiets
 * the console and shortens waits, connects a business, and only then loads the emission and sync
 * code that works on it. What it returns shares that one backend: some helpers drive the phone's
 * work or make time pass, the others read the tables directly to judge the outcome. A walk is
 * meant to act first and call `revisarNumeros` once things have settled.
 */
import { vi } from 'vitest';
import type { Fila } from '@/backend/server/base';
import { azar } from '../builders/pruebas/alAzar';
import { negocioConectado } from './negocioConectado';

/** What the random walks share. One that fails is walked again with `PASEOS=<seed>`, many with `PASEOS=1-500`. */

const [desde = 1, hasta = desde] = (process.env.PASEOS ?? '1-3').split('-').map(Number);
/**
 * Both ends count, so `1-3` gives 1, 2 and 3; a lone `7` sets both ends and gives just 7.
 */
export const semillas = Array.from({ length: hasta - desde + 1 }, (_, i) => desde + i);

/**
 * `unoDe` draws from the same generator as `entero`, so one draw more or less changes everything
 * that follows for that seed. The list must not be empty, or the result is undefined in spite of
 * its type.
 */
export function azarDe(semilla: number) {
  const entero = azar(semilla);
  return { entero, unoDe: <T>(cosas: readonly T[]): T => cosas[entero(cosas.length)]! };
}
export type Azar = ReturnType<typeof azarDe>;

/**
 * These fit the text of method and address that `lineaQueSeCorta` tests; the last one also covers
 * table requests named above it.
 */
export const RUTAS = [
  /POST .*\/dtes/,
  /PATCH .*\/dtes/,
  /GET .*\/dtes/,
  /submit-to-mh/,
  /sign-dte/,
  /next_dte_number/,
  /reclamar_emision/,
  /soltar_emision/,
  /\/payments/,
  /contingency_events/,
  /\/companies/,
  /\/rest\//,
];
export const REGLAS: Fila[] = [
  { modo: 'rechaza', codigo_msg: '020' },
  { modo: 'sin_respuesta' },
  { modo: 'acepta_y_calla' },
  { modo: 'acepta_y_corta' },
  { modo: 'acepta', demora_ms: 150 },
  { para: 'consulta', modo: 'sin_respuesta' },
  { para: 'evento', modo: 'sin_respuesta' },
  { para: 'evento', modo: 'acepta_y_calla' },
];

/** A business, its phone, and what a walk does to both. */
export async function dePaseo() {
  for (const nivel of ['log', 'warn', 'error'] as const)
    vi.spyOn(console, nivel).mockImplementation(() => {});
  // Waiting for another phone, or before a request is repeated, goes by faster here.
  const { setTimeout: despues } = globalThis;
  // A wait of 1000 ms takes 50 here, so the twenty waits in `porTurno` last about one second.
  // Anything under 1000 or over 4000 ms keeps its length.
  vi.spyOn(globalThis, 'setTimeout').mockImplementation(((hacer: () => void, ms = 0, ...mas: []) =>
    despues(hacer, ms >= 1000 && ms <= 4000 ? ms / 20 : ms, ...mas)) as typeof setTimeout);
  const mundo = await negocioConectado();
  // Imported only now, because `negocioConectado` has to set the backend's address before the
  // client loads.
  const emision = await import('../index');
  const { setupAutoSync, retransmitirTransitorios: pasar } = await import(
    '@/lib/db/sincronizacion'
  );
  setupAutoSync(emision.submitDraftInvoiceToMH)();

  // Looks through every code ever sent for the document, since a rewrite may have given it a new
  // one; two rows mean it was sealed twice.
  const selladosDe = ({ id }: { id: string }) =>
    mundo.sql<{ numero_control: string; sello: string; texto: string }>(
      `select numero_control, sello, documento::text as texto from simulador.documentos
      where estado = 'aceptado' and codigo_generacion in (
        select dte_json -> 'identificacion' ->> 'codigoGeneracion' from privado.envios where dte_id = $1)`,
      id,
    );

  const cerrarContingencia = async () => {
    const { supabase } = await import('@/lib/api/supabase');
    const [abierta] = await mundo.sql(
      'select id from contingency_events where end_time is null and company_id = $1',
      mundo.negocio.empresa.id,
    );
    if (!abierta) return;
    const { data } = await supabase.functions.invoke('submit-contingency-event', {
      body: { eventId: abierta.id },
    });
    // An event without documents is closed by hand; after any other answer it is left as the
    // backend has it.
    if (data?.motivo === 'sin_documentos')
      await supabase
        .from('contingency_events')
        .update({ end_time: new Date().toISOString(), status: 'processed' })
        .eq('id', String(abierta.id));
  };

  /** A phone that fell asleep holds its document no longer, and may wake up again. */
  const olvidarTurnos = () =>
    mundo.sql(`update privado.emisiones set vence = now() - interval '1 second'`);

  /** A minute and more: every claim ends. */
  async function esperar() {
    await olvidarTurnos();
    // Moved back, not cleared: the row still says it is being sent, as after a real wait.
    await mundo.sql(
      `update dtes set enviando_desde = enviando_desde - interval '2 minutes'
      where enviando_desde is not null`,
    );
  }
  const sinReglas = () => mundo.sql('delete from simulador.hacienda');

  /** Every number of the series stands on a document, here or at the authority. */
  async function revisarNumeros() {
    // Only rows in `dtes` add to `veces`, so a number also found at the authority isn't taken for
    // a duplicate. Series aren't told apart: a walk must keep to one.
    const usados = await mundo.sql<{ n: number; veces: number; mio: boolean }>(
      `select n, count(*) filter (where mio)::int as veces, bool_or(mio) as mio from (
       select right(control_number, 15)::int as n, true as mio from dtes where control_number is not null
       union all select right(numero_control, 15)::int, false from simulador.documentos
         where documento is null) x group by n order by n`,
    );
    const [serie] = await mundo.sql<{ n: number }>(
      'select coalesce(max(ultimo), 0)::int as n from privado.numeracion',
    );
    const hay = new Set(usados.map(({ n }) => n));
    // With a last number of 4 and 1, 2 and 4 in use, 3 is missing; before any number is taken the
    // list is empty.
    const faltan = Array.from({ length: serie!.n }, (_, i) => i + 1).filter((n) => !hay.has(n));
    // Sealed there but not yet accepted here counts as well, so a lost answer must be recovered
    // before this is asked.
    const huerfanos = await mundo.sql(
      `select codigo_generacion as codigo from simulador.documentos
      where estado = 'aceptado' and documento -> 'identificacion' ->> 'tipoDte' is not null
        and codigo_generacion not in (select generation_code from dtes where status = 'accepted')`,
    );
    // An empty list means that all the numbers and seals add up.
    return [
      ...huerfanos.map(({ codigo }) => `nobody knows the sealed ${codigo}`),
      ...usados.filter(({ veces }) => veces > 1).map(({ n }) => `number ${n} stands twice`),
      ...faltan.map((n) => `number ${n} is missing`),
    ];
  }

  return {
    mundo,
    emision,
    selladosDe,
    pasar: () => pasar(),
    cerrarContingencia,
    olvidarTurnos,
    esperar,
    sinReglas,
    revisarNumeros,
  };
}

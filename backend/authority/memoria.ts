/*
 * Stores and looks up documents and events in simulador.documentos. The queries share one SQL
 * condition that limits them to a sender's number and environment, and they run on the connection
 * handed in, so inside a transaction they see its own writes. What guardar writes as the state
 * steers the later lookups: several see accepted rows alone, while recordar returns a row in
 * whatever state and leaves the judging to its caller.
 */
import type { Consultable } from '@/backend/server/base';

/** What the simulated authority remembers of a document or an event. */
export interface Recordado {
  codigo_generacion: string;
  numero_control: string | null;
  estado: 'aceptado' | 'rechazado' | 'anulado';
  /**
   * Null for a rejected document; guardar derives the state from it.
   */
  sello: string | null;
  // biome-ignore lint/suspicious/noExplicitAny: what was sent, whatever it is.
  documento: any;
  recibido_en: string;
}

/**
 * `nit` must be digits only, since the stored number is stripped to its digits before the two are
 * compared.
 */
export interface Remitente {
  nit: string;
  ambiente: string;
}

/**
 * Spliced into the queries as text, so its placeholders are fixed: each query has to pass nit and
 * ambiente first and number its own parameters from $3.
 */
const DE = `regexp_replace(nit, '\\D', '', 'g') = $1 and ambiente = $2`;

export async function recordar(
  tx: Consultable,
  { nit, ambiente }: Remitente,
  codigo: string,
): Promise<Recordado | undefined> {
  // Rejected and annulled rows are found as well, so callers must look at `estado` themselves.
  const [hallado] = await tx.consulta<Recordado>(
    `select * from simulador.documentos where ${DE} and codigo_generacion = $3`,
    [nit, ambiente, codigo],
  );
  return hallado;
}

/** A control number is used once a year, by whichever document got it. */
export async function numeroTomado(
  tx: Consultable,
  { nit, ambiente }: Remitente,
  numero: string,
  dia: string,
): Promise<boolean> {
  // The year comes from the stored fecEmi or, where there is none, from the day of receipt. A
  // number used in December is free again for a document dated in January. Rejected rows don't
  // hold their number; annulled ones do.
  const hallados = await tx.consulta(
    `select 1 from simulador.documentos
      where ${DE} and numero_control = $3 and estado <> 'rechazado'
        and left(coalesce(documento -> 'identificacion' ->> 'fecEmi',
          privado.dia_sv(recibido_en)::text), 4) = $4`,
    [nit, ambiente, numero, dia.slice(0, 4)],
  );
  return hallados.length > 0;
}

/** Accepted documents and events that name a document among their related ones. */
export const relacionadosCon = async (
  tx: Consultable,
  { nit, ambiente }: Remitente,
  codigo: string,
): Promise<Recordado['documento'][]> =>
  (
    await tx.consulta<Recordado>(
      `select * from simulador.documentos
      where ${DE} and estado = 'aceptado' and exists (
        select from json_array_elements(case json_typeof(documento -> 'documentoRelacionado')
          when 'array' then documento -> 'documentoRelacionado' else '[]' end) r
         where $3 in (r ->> 'codigoGeneracion', r ->> 'numeroDocumento'))`,
      [nit, ambiente, codigo],
    )
  ).map(({ documento }) => documento);

/** Whether a sealed liquidation has settled a document. */
export async function fueLiquidado(
  tx: Consultable,
  { nit, ambiente }: Remitente,
  codigo: string,
): Promise<boolean> {
  // The liquidation names what it settles in its lines, not among its related documents; one
  // matching line is enough.
  const halladas = await tx.consulta(
    `select 1 from simulador.documentos
      where ${DE} and estado = 'aceptado' and documento -> 'identificacion' ->> 'tipoDte' = '08'
        and exists (select from json_array_elements(documento -> 'cuerpoDocumento') l
                     where l ->> 'numeroDocumento' = $3)`,
    [nit, ambiente, codigo],
  );
  return halladas.length > 0;
}

/** The sealed events of special operations. */
export async function declaracionesDe(
  tx: Consultable,
  { nit, ambiente }: Remitente,
): Promise<Recordado['documento'][]> {
  // Only `documento` is selected, so the other members of Recordado are absent from these rows and
  // must not be read.
  const halladas = await tx.consulta<Recordado>(
    `select documento from simulador.documentos
      where ${DE} and estado = 'aceptado' and numero_control is null
        and documento -> 'identificacion' ->> 'tipoEvento' = '17'`,
    [nit, ambiente],
  );
  return halladas.map(({ documento }) => documento);
}

/** The newest sealed contingency report that names a document. */
export async function informeDe(
  tx: Consultable,
  { nit, ambiente }: Remitente,
  codigo: string,
): Promise<Recordado | undefined> {
  // Newest means the highest id, not the latest receipt: a row that is saved again keeps its id
  // while recibido_en moves on. Rows without detalleDTE have no elements to match and drop out.
  const [informe] = await tx.consulta<Recordado>(
    `select * from simulador.documentos
      where ${DE} and estado = 'aceptado' and exists (
        select from json_array_elements(documento -> 'detalleDTE') d
         where d ->> 'codigoGeneracion' = $3)
      order by id desc limit 1`,
    [nit, ambiente, codigo],
  );
  return informe;
}

/**
 * Inserts the row, or overwrites the one with the same code and restarts its time of receipt.
 * recibir gets here only when the code is unknown or was rejected, so a sealed document is not
 * replaced on that path.
 */
export const guardar = (
  tx: Consultable,
  { nit, ambiente }: Remitente,
  recibido: {
    codigo: string;
    numero: string | null;
    texto: string;
    /**
     * Null means rejected: the statement works out the state from this alone.
     */
    sello: string | null;
    seCorta: boolean;
  },
) =>
  tx.consulta(
    `insert into simulador.documentos as d
       (nit, ambiente, codigo_generacion, numero_control, documento, sello, estado, se_corta)
     values ($1, $2, $3, $4, $5, $6, case when $6::text is null then 'rechazado' else 'aceptado' end, $7)
     on conflict (codigo_generacion) do update set veces_recibido = d.veces_recibido + 1,
       numero_control = excluded.numero_control, documento = excluded.documento,
       sello = excluded.sello, estado = excluded.estado, se_corta = excluded.se_corta,
       recibido_en = now()`,
    [
      nit,
      ambiente,
      recibido.codigo,
      recibido.numero,
      recibido.texto,
      recibido.sello,
      recibido.seCorta,
    ],
  );

/*
 * Lets the owner settle how this year's numbering begins: from zero, or after the last documents
 * of another system. 'desde_cero' only records the answer. 'revisar' and 'aplicar' both question
 * the authority and work out the series, but only 'aplicar' moves the counters and records the
 * confirmed documents as proof. The authority is asked before the transaction opens, so no counter
 * stays locked while its answers are awaited.
 */
import type { Consultable } from '@/backend/server/base';
import { cuerpoDe } from '../_comun/cuerpoDe';
import { empresaDe, SOLO_EL_DUENO } from '../_comun/empresaDe';
import { entorno } from '../_comun/entorno';
import { POR_QUE_SIN_FICHA } from '../_comun/hacienda/conFicha';
import { type Negocio, negocioDe } from '../_comun/hacienda/negocioDe';
import { quienLlama } from '../_comun/persona';
import { json, rehusar } from '../_comun/respuesta';
import { type Declarado, preguntarPorDeclarados } from './declarados';
import { adelantar, type Serie, seriesDe } from './series';

type Origen = 'heredada' | 'desde_cero';

/**
 * Compares years by the day that privado.dia_sv gives, not by the raw timestamp. In the upsert r
 * is the row as it stood before, so this asks whether the earlier answer was given in the present
 * year.
 */
const DE_ESTE_ANIO = `date_part('year', privado.dia_sv(r.respondida_en)) = date_part('year', privado.dia_sv(now()))`;

/** The answer stands with its proof: which documents, and the seals that the authority confirmed. */
async function responder(
  tx: Consultable,
  { id, ambiente }: Negocio,
  origen: Origen,
  documentos: Declarado[] = [],
) {
  // Entries in other states may come along, but only confirmed ones are stored. Both lists below
  // are built from this one, so a number and its seal share the same position.
  const confirmados = documentos.filter(({ estado }) => estado === 'confirmado');
  // One statement writes both tables, and the company takes its date from the row just written, so
  // the two can't differ. Earlier proofs from another year are replaced by an empty list. With
  // 'desde_cero' the new lists are empty, and proofs from this year stay.
  await tx.consulta(
    `with respuesta as (
       insert into privado.numeracion_respuestas as r (company_id, ambiente, origen, documentos, sellos)
       values ($1, $2, $3, $4, $5)
       on conflict (company_id, ambiente) do update set origen = excluded.origen,
         respondida_en = now(),
         -- A document added later in the year leaves the earlier proofs standing.
         documentos = excluded.documentos || case when ${DE_ESTE_ANIO} then r.documentos else '[]' end,
         sellos = excluded.sellos || case when ${DE_ESTE_ANIO} then r.sellos else '[]' end
       returning respondida_en)
     update public.companies set numeracion_origen = $3,
       numeracion_respondida_en = (select respondida_en from respuesta) where id = $1`,
    [
      id,
      ambiente,
      origen,
      JSON.stringify(confirmados.map(({ numeroControl }) => numeroControl)),
      JSON.stringify(confirmados.map(({ sello }) => sello)),
    ],
  );
}

const vista = (series: Serie[], aplicado: boolean) => ({
  series,
  modelo: 'por_establecimiento',
  aplicado,
});

/**
 * The seal, the segment and the consecutive number stay on the server; the app gets only what it
 * shows for an entry.
 */
const paraLaApp = (documentos: Declarado[]) =>
  documentos.map(({ numeroControl, tipoDte, estado, mensaje }) => ({
    numeroControl,
    tipoDte,
    estado,
    mensaje,
  }));

/** Goes on from the last documents that the business issued with another system this year. */
export default async function continuarNumeracion(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const { companyId, modo, documentos: declarados } = await cuerpoDe(request);
  const empresa = await empresaDe(quien, companyId);
  // No access at all leaves empresa without a role, and ends in this same refusal.
  if (empresa?.rol !== 'owner') return rehusar(SOLO_EL_DUENO);
  const negocio = await negocioDe(empresa.id);
  if (!negocio.ambiente)
    return rehusar(POR_QUE_SIN_FICHA.sin_configurar, { causa: 'sin_configurar' });
  const { transaccion } = entorno();

  if (modo === 'desde_cero') {
    await transaccion((tx) => responder(tx, negocio, 'desde_cero'));
    return json({ success: true, documentos: [], vista: vista([], false) });
  }
  if (modo !== 'revisar' && modo !== 'aplicar')
    return rehusar('Falta qué hacer con tu numeración.');
  if (!Array.isArray(declarados) || declarados.length === 0)
    return rehusar('Agrega tu última factura del otro sistema.');

  const { documentos, falta } = await preguntarPorDeclarados(negocio, declarados);
  // A single unanswered question stops the whole request, even for 'revisar'. The judgements
  // reached so far go along with the refusal, and nothing has been written.
  if (falta)
    return rehusar(POR_QUE_SIN_FICHA[falta], { causa: falta, documentos: paraLaApp(documentos) });

  return transaccion(async (tx) => {
    if (modo === 'aplicar')
      // The business takes no number between reading its counters and moving them.
      await tx.consulta(
        'select from privado.numeracion where company_id = $1 order by ambiente, ejercicio, serie for update',
        [negocio.id],
      );
    // Read after the lock, so that the numbers shown are the ones that adelantar starts from.
    const series = await seriesDe(tx, negocio, documentos);
    // If no document was confirmed there are no series: the call still succeeds, with aplicado
    // false, and neither the counters nor the recorded answer change.
    const aplicado = modo === 'aplicar' && series.length > 0;
    if (aplicado) {
      await adelantar(tx, negocio, series);
      await responder(tx, negocio, 'heredada', documentos);
    }
    return json({
      success: true,
      documentos: paraLaApp(documentos),
      vista: vista(series, aplicado),
    });
  });
}

/*
 * Collects the documents of one business into a zip held in memory. It walks the sealed documents
 * in batches, adds the JSON of each and its PDF if there is one, then the accepted events and the
 * simplified invoices. The chunks that the zip gives out pile up in trozos and are joined only
 * after the zip has been closed.
 */
import { Zip, ZipDeflate, ZipPassThrough } from 'fflate';
import { jsonDelDte, nombreDeArchivo } from '../_comun/documentos/archivosDelDte';
import { enLaImprenta } from '../_comun/documentos/enLaImprenta';
import { leerDtes } from '../_comun/documentos/leerDte';
import { imprimir, pdfGuardado } from '../_comun/documentos/pdfDeFila';
import { entorno } from '../_comun/entorno';

const POR_TANDA = 100;
/** Somebody waits for the answer: what is not printed by then goes along as JSON alone. */
const TIEMPO_DE_IMPRENTA_MS = 60_000;

interface Archivado {
  bytes: Uint8Array;
  documentos: number;
  pdfs: number;
}

/** Sealed documents by month with their PDFs, the events about them, and the simplified invoices. */
export async function archivar(companyId: string): Promise<Archivado> {
  const trozos: Uint8Array[] = [];
  const zip = new Zip((error, trozo) => {
    if (error) throw error;
    trozos.push(trozo);
  });
  // An entry must be added to the zip before bytes are pushed into it, and the true marks them as
  // its last. PDFs go in uncompressed, since their content is usually compressed already and would
  // shrink little.
  const meter = (nombre: string, bytes: Uint8Array, comprimido = true) => {
    const entrada = comprimido ? new ZipDeflate(nombre) : new ZipPassThrough(nombre);
    zip.add(entrada);
    entrada.push(bytes, true);
  };
  const texto = (contenido: string) => new TextEncoder().encode(contenido);

  let documentos = 0;
  let pdfs = 0;
  // One deadline for the whole export, not for each document.
  const hasta = Date.now() + TIEMPO_DE_IMPRENTA_MS;
  // Each batch starts after the last created_at and id of the one before, so documents with the
  // same moment are neither skipped nor repeated. With 250 documents the batches hold 100, 100, 50
  // and 0.
  for (let ultimo = ['-infinity', '00000000-0000-0000-0000-000000000000']; ; ) {
    const tanda = await leerDtes(
      `d.company_id = $1 and d.seal is not null and (d.created_at, d.id) > ($2, $3)
        order by d.created_at, d.id limit ${POR_TANDA}`,
      [companyId, ...ultimo],
    );
    for (const fila of tanda) {
      // Tests and production count their numbers apart: both may hold the same one.
      const carpeta = fila.environment === '00' ? 'pruebas/' : '';
      const nombre = `${carpeta}${fila.emission_date?.slice(0, 7)}/${nombreDeArchivo(fila)}`;
      meter(`${nombre}.json`, jsonDelDte(fila)!);
      documentos++;
      // A stored PDF is used even after the deadline; only new printing stops then.
      const pdf =
        (await pdfGuardado(fila)) ??
        (Date.now() < hasta ? await enLaImprenta(companyId, () => imprimir(fila)) : null);
      if (!pdf) continue;
      meter(`${nombre}.pdf`, pdf, false);
      pdfs++;
    }
    // An empty batch is what ends the loop, so a short one is still followed by another query.
    const final = tanda.at(-1);
    if (!final) break;
    ultimo = [final.created_at, final.id];
  }

  const { consulta } = entorno();
  // The event is read as text and written as it comes, without being parsed and serialised again.
  const eventos = await consulta<{ codigo: string; evento: string }>(
    `select event_code as codigo, event_json::text as evento from public.dte_events
      where company_id = $1 and status = 'accepted' and event_json is not null`,
    [companyId],
  );
  for (const { codigo, evento } of eventos) meter(`eventos/${codigo}.json`, texto(evento));
  const simplificadas = await consulta<{ factura: string }>(
    `select json_build_object('correlativo', correlativo, 'serie', serie, 'fecha', fecha_sv,
              'total', total, 'anulada', anulado_at, 'documento', documento)::text as factura
       from public.fsv_documentos where company_id = $1 order by serie, correlativo`,
    [companyId],
  );
  // They share one file, but each invoice counts as a document, so a business that has only these
  // still gets its export.
  documentos += simplificadas.length;
  if (simplificadas.length)
    meter(
      'facturas-simplificadas.json',
      texto(`[${simplificadas.map(({ factura }) => factura).join(',\n')}]`),
    );
  // Writes the directory of the zip, without which the joined chunks would not open as an archive.
  zip.end();
  return { bytes: new Uint8Array(Buffer.concat(trozos)), documentos, pdfs };
}

import { entorno, SEMANA_S } from '../entorno';
import { pdfDelDte } from '../pdf/pdfDelDte';
import { nombreDeArchivo } from './archivosDelDte';
import { type DteGuardado, HUELLA_DEL_DTE, leerDte, representarDte } from './leerDte';
import { logoDe } from './logoDe';

const CUBO = 'documentos';
/** A document may be sealed while it is being printed; it does not go on changing. */
const INTENTOS = 4;

const rutaDe = (fila: DteGuardado) => `${fila.company_id}/${fila.id}/${nombreDeArchivo(fila)}.pdf`;

interface PdfHecho {
  fila: DteGuardado;
  bytes: Uint8Array;
  url: string;
}

export const imprimir = async (fila: DteGuardado): Promise<Uint8Array> =>
  pdfDelDte(await representarDte(fila), await logoDe(fila));

/** Prints a document anew and keeps its PDF; earlier ones of the same document go. */
export async function generarPdf(dteId: string): Promise<PdfHecho> {
  const { almacen, consulta } = entorno();
  for (let intento = 0; intento < INTENTOS; intento++) {
    const fila = await leerDte(dteId);
    if (!fila) throw new Error(`No document ${dteId}`);
    const bytes = await imprimir(fila);
    const ruta = rutaDe(fila);
    await almacen.guardar(CUBO, ruta, bytes, 'application/pdf');
    const url = await almacen.firmar(CUBO, ruta, SEMANA_S);
    // A draft's request may change without its row letting go of the link: that one is not kept.
    const [sigueIgual] = await consulta(
      `update public.dtes d set pdf_url = case when dte_json is not null then $2 end where id = $1 and ${HUELLA_DEL_DTE} = $3 returning id`,
      [dteId, url, fila.huella],
    );
    if (!sigueIgual) continue;
    const otros = await consulta<{ name: string }>(
      `select name from storage.objects
        where bucket_id = $1 and starts_with(name, $2) and name like '%.pdf' and name <> $3`,
      [CUBO, `${fila.company_id}/${dteId}/`, ruta],
    );
    const nombres = otros.map(({ name }) => name);
    if (nombres.length) await almacen.borrar(CUBO, nombres);
    return { fila, bytes, url };
  }
  throw new Error(`Document ${dteId} keeps changing`);
}

export async function pdfGuardado(fila: DteGuardado): Promise<Uint8Array | null> {
  if (!fila.pdf_url) return null;
  const { almacen, consulta } = entorno();
  const [alDia] = await consulta(
    `select id from storage.objects
      where bucket_id = $1 and name = $2 and not privado.es_pdf_viejo(bucket_id, name, updated_at)`,
    [CUBO, rutaDe(fila)],
  );
  return (alDia && (await almacen.leer(CUBO, rutaDe(fila)))?.bytes) || null;
}

/**
 * The PDF that is kept, which a row lets go of as soon as it says something else. The row comes back,
 * since it may have changed on the way.
 */
export async function pdfDeFila(fila: DteGuardado): Promise<Omit<PdfHecho, 'url'>> {
  const bytes = await pdfGuardado(fila);
  return bytes ? { fila, bytes } : generarPdf(fila.id);
}

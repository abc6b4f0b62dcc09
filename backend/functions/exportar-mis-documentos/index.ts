/*
 * Lets the owner of a business download its documents. It builds the zip with archivar, stores it
 * under the folder of the business, deletes that folder's expired exports and answers a signed
 * link with the counts and the size.
 */
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { cuerpoDe } from '../_comun/cuerpoDe';
import { empresaDe, SOLO_EL_DUENO } from '../_comun/empresaDe';
import { entorno, SEMANA_S } from '../_comun/entorno';
import { quienLlama } from '../_comun/persona';
import { json } from '../_comun/respuesta';
import { archivar } from './archivar';

const CUBO = 'exportaciones';
/**
 * The size is rounded up to a tenth: 1,572,864 bytes are 1.5 megas, and a single byte already
 * shows as 0.1.
 */
const MEGA = 1024 * 1024;

/** All that a business has issued, in one file that opens with a link. */
export default async function exportarMisDocumentos(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const empresa = await empresaDe(quien, (await cuerpoDe(request)).companyId);
  // The optional access also refuses a caller for whom no business was found.
  if (empresa?.rol !== 'owner') return json({ ok: false, error: SOLO_EL_DUENO });
  const { bytes, documentos, pdfs } = await archivar(empresa.id);
  if (!documentos)
    return json({ ok: false, error: 'Todavía no tienes documentos para descargar.' });

  const { almacen, consulta } = entorno();
  const ahora = new Date();
  // The milliseconds give two exports of the same day different names, and the leading id is what
  // the search for expired files goes by.
  const ruta = `${empresa.id}/documentos-${diaSV(ahora)}-${ahora.getTime()}.zip`;
  await almacen.guardar(CUBO, ruta, bytes, 'application/zip');
  // Old files go only when the same business exports again. The age limit equals the life of the
  // link, so a file is not deleted while its link still works.
  const vencidos = await consulta<{ name: string }>(
    `select name from storage.objects where bucket_id = $1 and starts_with(name, $2)
        and created_at < now() - make_interval(secs => $3)`,
    [CUBO, `${empresa.id}/`, SEMANA_S],
  );
  if (vencidos.length)
    await almacen.borrar(
      CUBO,
      vencidos.map(({ name }) => name),
    );
  return json({
    ok: true,
    url: await almacen.firmar(CUBO, ruta, SEMANA_S),
    documentos,
    pdfs,
    megas: Math.ceil((bytes.length / MEGA) * 10) / 10,
  });
}

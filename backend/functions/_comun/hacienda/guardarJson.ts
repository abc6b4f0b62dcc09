import { entorno } from '../entorno';

const SEMANA_S = 604_800;

/** The sealed document as its file: the signed text with the signature and the seal behind it. */
export const archivoJson = (documento: string, firma: string, sello: string): string =>
  `${documento.trimEnd().slice(0, -1)},"firmaElectronica":${JSON.stringify(firma)},"selloRecibido":${JSON.stringify(sello)}}`;

/** Stores the file that the receptor gets. Without it the document is as valid, so nothing fails. */
export async function guardarJson(companyId: string, dteId: string): Promise<void> {
  const { consulta, almacen } = entorno();
  try {
    const [fila] = await consulta<{
      documento: string;
      firma: string;
      sello: string;
      codigo: string;
    }>(
      `select dte_json::text as documento, signature as firma, seal as sello,
              generation_code as codigo from public.dtes where id = $1`,
      [dteId],
    );
    const { documento, firma, sello, codigo } = fila!;
    const ruta = `${companyId}/${dteId}/${codigo}.json`;
    const bytes = new TextEncoder().encode(archivoJson(documento, firma, sello));
    await almacen.guardar('documentos', ruta, bytes, 'application/json');
    await consulta('update public.dtes set json_url = $2 where id = $1', [
      dteId,
      await almacen.firmar('documentos', ruta, SEMANA_S),
    ]);
  } catch (error) {
    console.error('The JSON of a sealed document was not stored:', error);
  }
}

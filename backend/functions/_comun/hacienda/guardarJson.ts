import { entorno, SEMANA_S } from '../entorno';
import type { FilaDeEnvio } from './filaDeEnvio';

/** A document as its file: the signed text with the signature behind it, and the seal once it has one. */
export const archivoJson = (documento: string, firma: string, sello: string | null): string =>
  `${documento.trimEnd().slice(0, -1)},"firmaElectronica":${JSON.stringify(firma)},"selloRecibido":${JSON.stringify(sello)}}`;

/** Stores the file that the receptor gets. Without it the document is as valid, so nothing fails. */
export async function guardarJson(fila: FilaDeEnvio): Promise<void> {
  const { consulta, almacen } = entorno();
  const ruta = `${fila.company_id}/${fila.id}/${fila.generation_code}.json`;
  const archivo = archivoJson(fila.documento!, fila.signature!, fila.seal!);
  try {
    await almacen.guardar(
      'documentos',
      ruta,
      new TextEncoder().encode(archivo),
      'application/json',
    );
    await consulta('update public.dtes set json_url = $2 where id = $1', [
      fila.id,
      await almacen.firmar('documentos', ruta, SEMANA_S),
    ]);
  } catch (error) {
    console.error('The JSON of a sealed document was not stored:', error);
  }
}

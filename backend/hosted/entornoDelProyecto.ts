import { StorageClient } from '@supabase/storage-js';
import type { Almacen, Entorno } from '@/backend/functions/_comun/entorno';
import type { Ajustes } from '@/backend/server/ajustes';
import type { Motor } from '@/backend/server/datos/Motor';

/**
 * A function gets two seconds of processor there. These take longer with a large business, and are
 * passed on to the Node server that serves the pages.
 */
export const FUNCIONES_LARGAS = ['exportar-mis-documentos', 'submit-contingency-event'];

function almacenDelProyecto(
  { proyectoUrl, claveDeServicio }: Ajustes,
  pedir: typeof fetch,
): Almacen {
  const llaves = { apikey: claveDeServicio, authorization: `Bearer ${claveDeServicio}` };
  const archivos = new StorageClient(`${proyectoUrl}/storage/v1`, llaves, pedir);
  return {
    async guardar(cubo, ruta, bytes, contentType) {
      const { error } = await archivos
        .from(cubo)
        .upload(ruta, bytes, { contentType, upsert: true });
      if (error) throw error;
    },
    async leer(cubo, ruta) {
      const { data, error } = await archivos.from(cubo).download(ruta);
      // The service tells a missing file with either.
      if (error && [400, 404].includes(error.status ?? 0)) return null;
      if (error) throw error;
      return { bytes: new Uint8Array(await data.arrayBuffer()), tipo: data.type };
    },
    async borrar(cubo, rutas) {
      const { error } = await archivos.from(cubo).remove(rutas);
      if (error) throw error;
    },
    async firmar(cubo, ruta, segundos) {
      const { data, error } = await archivos.from(cubo).createSignedUrl(ruta, segundos);
      if (error) throw error;
      return data.signedUrl;
    },
    // The service keeps no bytes without their row.
    barrer: async () => {},
  };
}

/** What functions may use in a hosted project, whether they run there or in the Node server. */
export const entornoDelProyecto = (
  ajustes: Ajustes,
  { consulta, transaccion }: Motor,
  pedir: typeof fetch,
): Entorno => ({
  consulta,
  transaccion,
  ajustes,
  pedir,
  almacen: almacenDelProyecto(ajustes, pedir),
});

import { json } from '../_comun/respuesta';

/**
 * The app announces an address before it asks for a code. An account is named by its address, so
 * there is nothing to prepare, and the answer tells nobody who has one.
 */
export default async function prepararAccesoPorCorreo(): Promise<Response> {
  return json({ ok: true });
}

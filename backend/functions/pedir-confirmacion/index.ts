import { esOperacion, pedirConfirmacion } from '../_comun/confirmaciones';
import { cuerpoDe } from '../_comun/cuerpoDe';
import { empresaDe, SIN_ACCESO } from '../_comun/empresaDe';
import { quienLlama } from '../_comun/persona';
import { json, rehusar } from '../_comun/respuesta';

/** Mails the code that a grave operation asks for. */
export default async function pedirConfirmacionPorCorreo(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const { operacion, companyId } = await cuerpoDe(request);
  if (!esOperacion(operacion)) return rehusar('Esa operación no se confirma con un código.');
  const empresa = companyId ? await empresaDe(quien, companyId) : null;
  // Everybody may leave; the rest is the owner's business.
  if (operacion === 'eliminar_cuenta' ? companyId && !empresa : empresa?.rol !== 'owner') {
    return rehusar(SIN_ACCESO);
  }
  const error = await pedirConfirmacion(quien, operacion, empresa?.id ?? null);
  return error ? rehusar(error) : json({ enviado: true });
}

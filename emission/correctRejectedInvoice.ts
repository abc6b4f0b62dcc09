import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { concluir } from './concluir';
import { emitir } from './createAndSubmitInvoice';
import type { EmissionResult } from './EmissionResult';
import { entregarConNumeroLibre } from './entregarConNumeroLibre';
import { corregir } from './reescribir';
import { comoResultado, FalloDeEmision, fallaAl, resultadoDe } from './resultados';
import { leerDte } from './servidor';
import { unaVez } from './unaVez';

async function emitirCorregido(
  id: string,
  companyId: string,
  solicitud: DTERequest,
): Promise<EmissionResult> {
  const rechazada = await leerDte(id, companyId, false).catch((error) => {
    throw fallaAl('DTE no encontrado', error);
  });
  if (!rechazada) throw new FalloDeEmision('DTE no encontrado: ');
  // Begun in the other environment, it is no correction any more.
  if (rechazada.environment && solicitud.ambiente && rechazada.environment !== solicitud.ambiente)
    return emitir(id, { ...solicitud, dteId: id });
  const terminada = resultadoDe(rechazada);
  if (terminada) return concluir(terminada, rechazada, solicitud, rechazada);
  // A correction that was stored and did not get through has left it as a draft.
  const quedoAMedias = rechazada.status === 'draft' && rechazada.mh_response;
  if (rechazada.status !== 'rejected' && !quedoAMedias)
    throw new FalloDeEmision(
      `Solo DTEs rechazados pueden corregirse. Estado actual: ${rechazada.status}`,
    );
  const corregida = await corregir(rechazada, solicitud);
  const resultado = await entregarConNumeroLibre(corregida, solicitud);
  return concluir(resultado, corregida, solicitud, rechazada);
}

/** Issues a refused document anew from corrected data, in its own row. Never throws. */
export const correctRejectedInvoice = (
  id: string,
  companyId: string,
  solicitud: DTERequest,
): Promise<EmissionResult> =>
  unaVez(id, () =>
    comoResultado('Error inesperado al corregir', () => emitirCorregido(id, companyId, solicitud)),
  );

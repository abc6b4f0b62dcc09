import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import {
  avisoDeNumeracionAdelantada,
  haciendaConfirmoQueEsDeOtro,
  mensajeDeNumeracionAtrasada,
  mensajeDeNumeroSinConfirmar,
  numeroDeControlYaUsado,
} from '@/lib/fiscal/numeracion/numeroOcupado';
import type { EmissionResult } from './EmissionResult';
import { entregar } from './entregar';
import { corregir } from './reescribir';
import type { FilaDte } from './servidor';

export const MAXIMO_DE_NUMEROS_A_SEGUIR = 3;

/**
 * Takes a stored document to its end. While the authority confirms that its number belongs to another
 * document of the business, it moves on to the next one: a few times, since a series that lags behind
 * by more has to be set right by its owner.
 */
export async function entregarConNumeroLibre(
  fila: FilaDte,
  solicitud: DTERequest,
): Promise<EmissionResult> {
  const ocupados: string[] = [];
  for (let actual = fila; ; ) {
    const resultado = await entregar(actual, solicitud.certificateId ?? '');
    const { rechazo, controlNumber } = resultado;
    if (resultado.success) {
      if (ocupados.length === 0) return resultado;
      const aviso = avisoDeNumeracionAdelantada(ocupados, controlNumber);
      return { ...resultado, numeracionAdelantada: { ocupados, aviso } };
    }
    if (!rechazo || !numeroDeControlYaUsado(rechazo.mhResponse)) return resultado;
    if (!haciendaConfirmoQueEsDeOtro(rechazo.choque))
      return { ...resultado, error: mensajeDeNumeroSinConfirmar(rechazo.numeroControl) };

    ocupados.push(rechazo.numeroControl ?? '');
    if (ocupados.length > MAXIMO_DE_NUMEROS_A_SEGUIR) {
      const error = mensajeDeNumeracionAtrasada(ocupados);
      return { ...resultado, error, numeracionAtrasada: { ocupados } };
    }
    const rechazada: FilaDte = { ...actual, status: 'rejected', mh_response: rechazo.mhResponse };
    actual = await corregir(rechazada, solicitud);
  }
}

/*
 * Loads the contingency events of the current company and wraps the three writes on them: opening,
 * reporting and closing. None of them edits the loaded data locally; what the hook returns comes
 * from the reload. Reporting can lead into closing, since the alert for an event without documents
 * offers to end it without a report.
 */
import { useEffect, useState } from 'react';
import { showAlert } from '@/lib/device/showAlert';
import type { CausaDeContingencia } from '@/lib/fiscal/catalogos/contingencia';
import { useAccion } from '@/lib/hooks/useAccion';
import { useCarga } from '@/lib/hooks/useCarga';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  activar,
  cerrarSinInforme,
  type Evento,
  informar,
  leerContingencias,
  type Resultado,
} from './servidor';

const CADA_CUANTO_SE_CUENTA_MS = 3_000;

/** The business's contingency events. Every write is followed by a read, whatever came of it. */
export function useContingencias() {
  const empresa = useProfileStore((s) => s.company);
  const {
    datos,
    error,
    recargar: loadEvents,
  } = useCarga(async () => empresa && leerContingencias(empresa), [empresa?.id]);
  // Reduced to a boolean so that a count falling from 5 to 4 doesn't by itself restart the timer;
  // reaching 0 clears it.
  const saliendo = !!datos?.porSalir;
  useEffect(() => {
    if (!saliendo) return;
    const reloj = setInterval(loadEvents, CADA_CUANTO_SE_CUENTA_MS);
    return () => clearInterval(reloj);
  }, [saliendo, loadEvents]);
  // Two nulls differ here: a null informe means there is no finished report to show, while a null
  // resultado inside one is a finished report without counts.
  const [informe, setInforme] = useState<{ resultado: Resultado | null } | null>(null);

  const activacion = useAccion(
    async (causa: CausaDeContingencia, detalle: string) => {
      // The reload sits in finally, so it also runs after a failure, and the rejection still
      // travels on to useAccion. A blank detail falls back to the cause's own text.
      if (empresa)
        await activar(empresa.id, causa.codigo, detalle.trim() || causa.motivo).finally(loadEvents);
    },
    { alFallar: () => showAlert('Error', 'No se pudo activar la contingencia') },
  );

  const cierre = useAccion((id: string) => cerrarSinInforme(id).finally(loadEvents), {
    alFallar: (mensaje) => showAlert('No se pudo cerrar', mensaje),
  });

  const envio = useAccion(async (id: string) => {
    const respuesta = await informar(id);
    await loadEvents();
    // While the backend is still sending, the counts aren't final, so no summary is kept. Failure
    // comes as a value, because informar doesn't throw, and is told apart by sinDocumentos.
    if (respuesta.hecho) return setInforme(respuesta.sigue ? null : respuesta);
    if (!respuesta.sinDocumentos) return showAlert('No se pudo transmitir', respuesta.error);
    showAlert('No hay nada que informar', respuesta.error, [
      { text: 'Seguir en contingencia', style: 'cancel' },
      { text: 'Cerrar sin transmitir', onPress: () => cierre.hacer(id) },
    ]);
  });

  const finalizar = ({ id }: Evento) =>
    showAlert(
      'Finalizar y transmitir',
      'Se cierra esta contingencia y todo lo que emitiste en ella se informa a Hacienda en un solo evento.',
      [
        { text: 'Cancelar', style: 'cancel' },
        { text: 'Transmitir', onPress: () => envio.hacer(id) },
      ],
    );

  return {
    ...datos,
    error,
    loadEvents,
    informe,
    cerrarProcesada: () => setInforme(null),
    ocupado: activacion.ocupado || envio.ocupado || cierre.ocupado,
    confirmarContingencia: activacion.hacer,
    finalizar,
  };
}

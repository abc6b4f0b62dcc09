import { useState } from 'react';
import { showAlert } from '@/lib/device/showAlert';
import type { CausaDeContingencia } from '@/lib/fiscal/catalogos/contingencia';
import { useAccion } from '@/lib/hooks/useAccion';
import { useCarga } from '@/lib/hooks/useCarga';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  activar,
  cerrarSinInforme,
  contarDocumentos,
  type Evento,
  informar,
  leerEventos,
  type Resultado,
} from './servidor';

/** The business's contingency events. Every write is followed by a read, whatever came of it. */
export function useContingencias() {
  const empresa = useProfileStore((s) => s.company);
  const {
    datos: eventos,
    error,
    recargar: loadEvents,
  } = useCarga(async () => empresa && leerEventos(empresa.id), [empresa?.id]);
  const activo = eventos?.find(({ end_time }) => !end_time);
  const { datos: cuenta } = useCarga(
    async () => (empresa && activo ? contarDocumentos(empresa, activo.id) : null),
    [activo],
  );
  const [informe, setInforme] = useState<{ resultado: Resultado | null } | null>(null);

  const activacion = useAccion(
    async (causa: CausaDeContingencia, detalle: string) => {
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
    if (respuesta.hecho) return setInforme(respuesta);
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
    eventos,
    error,
    loadEvents,
    activo,
    cuenta,
    informe,
    cerrarProcesada: () => setInforme(null),
    ocupado: activacion.ocupado || envio.ocupado || cierre.ocupado,
    confirmarContingencia: activacion.hacer,
    finalizar,
  };
}

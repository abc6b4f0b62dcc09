/*
 * Holds the key form's state and runs the one action that ends with card charges switched on. Keys
 * go to the server first, then the charge state is read again, and the fee step runs only when
 * that reading is not yet 'listo'. Whatever stops the run lands in `error`, and `activado` turns
 * true only when nothing was left to report.
 */
import { useState } from 'react';
import { useAccion } from '@/lib/hooks/useAccion';
import { useProfileStore } from '@/stores/useProfileStore';
import type { CobrosConTarjeta } from '../cobros/useCobrosConTarjeta';
import { conectarWompi } from './servidor';

const SIN_LLAVES = { appId: '', secreto: '', aLaVista: false };
export type Llaves = typeof SIN_LLAVES;

/** One press does whatever is still open: connects or replaces the keys, then accepts the fee. */
export function useConexion(cobros: CobrosConTarjeta, reconectar: boolean) {
  const empresaId = useProfileStore((s) => s.company?.id);
  const [llaves, setLlaves] = useState(SIN_LLAVES);
  const [cambiando, setCambiando] = useState(reconectar);
  const [error, setError] = useState<string | null>(null);
  const [activado, setActivado] = useState(false);

  const pideLlaves = cobros.paso === 'conectar' || cambiando;
  const [appId, secreto] = [llaves.appId.trim(), llaves.secreto.trim()];
  const faltanLlaves = pideLlaves && !(appId && secreto);

  const activar = useAccion(
    async () => {
      if (!empresaId || faltanLlaves) return;
      setError(null);
      if (pideLlaves) {
        const negativa = await conectarWompi(empresaId, appId, secreto);
        if (negativa) return setError(negativa);
        // Empties the secret once the server has taken it; the App ID stays in the field.
        setLlaves((antes) => ({ ...SIN_LLAVES, appId: antes.appId }));
        // Left true, a retry after a failed fee step would demand the secret again, since the
        // field is now blank.
        setCambiando(false);
      }
      const falta = (await cobros.recargar()) === 'listo' ? null : await cobros.aceptar();
      setError(falta);
      setActivado(!falta);
    },
    { alFallar: () => setError('No se pudo completar. Revisa tu conexión e inténtalo de nuevo.') },
  );

  function cambiarLlaves() {
    setError(null);
    setActivado(false);
    setCambiando(true);
  }
  return { llaves, setLlaves, pideLlaves, faltanLlaves, error, activado, activar, cambiarLlaves };
}

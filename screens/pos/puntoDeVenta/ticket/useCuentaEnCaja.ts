import { useEffect } from 'react';
import { soltarCuentaDeMesa } from '@/screens/restaurant/servidor';

/**
 * A table's account is at this register while it is on the ticket. Whichever way it leaves, or the
 * screen closes, the others need not wait for it any more.
 */
export function useCuentaEnCaja(cuentaId: string | undefined): void {
  useEffect(() => {
    if (cuentaId) return () => void soltarCuentaDeMesa(cuentaId).catch(() => undefined);
  }, [cuentaId]);
}

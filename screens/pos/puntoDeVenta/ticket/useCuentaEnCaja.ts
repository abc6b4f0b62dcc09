import { useEffect } from 'react';
import { soltarCuentaDeMesa } from '@/screens/restaurant/servidor';
import { ventaEnEspera } from '../../enEspera/ventasEnEspera';

/**
 * A table's account is at this register while it is on the ticket. Whichever way it leaves, or the
 * screen closes, the others need not wait for it any more, unless its money is in.
 */
export function useCuentaEnCaja(cuentaId: string | undefined): void {
  useEffect(() => {
    if (!cuentaId) return;
    return () => {
      if (!ventaEnEspera(cuentaId)) soltarCuentaDeMesa(cuentaId).catch(() => undefined);
    };
  }, [cuentaId]);
}

import { useEffect } from 'react';
import { soltarCuentaDeMesa } from '@/screens/restaurant/servidor';
import { ventaEnEspera } from '../../enEspera/ventasEnEspera';

/** The others need not wait any more for an account that leaves this register, unless its money is in. */
export function dejarLaCaja(cuentaId: string): void {
  if (!ventaEnEspera(cuentaId)) soltarCuentaDeMesa(cuentaId).catch(() => undefined);
}

/** A table's account is at this register while it is on the ticket, whichever way it leaves. */
export function useCuentaEnCaja(cuentaId: string | undefined): void {
  useEffect(() => (cuentaId ? () => dejarLaCaja(cuentaId) : undefined), [cuentaId]);
}

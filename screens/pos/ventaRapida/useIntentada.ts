import { useEffect, useRef } from 'react';
import { useAntesDeSalir } from '@/screens/comunes/useAntesDeSalir';
import { useVentasEnEspera } from '../enEspera/ventasEnEspera';
import type { CobroRapido } from './cobro/useCobroRapido';
import type { useVenta } from './useVenta';

interface Opciones extends Pick<ReturnType<typeof useVenta>, 'venta' | 'teclear'> {
  cobro: CobroRapido;
  /** The screen was opened to go on with a sale that waited, and knows by now which document it gets. */
  porRetomar: boolean;
}

/**
 * The sale on the keypad once its money is in and its document is not known to be out. It is looked up
 * before it is left: by a cleared keypad, which is another sale, or by the way back.
 */
export function useIntentada({ venta, teclear, cobro, porRetomar }: Opciones) {
  const intentada = useVentasEnEspera((s) => s.ventas.find(({ dteId }) => dteId === venta.dteId));
  useAntesDeSalir(!!intentada && !cobro.lista, (salir) => cobro.soltar(venta, salir));
  const retomada = useRef(false);
  useEffect(() => {
    if (!porRetomar || retomada.current) return;
    retomada.current = true;
    void cobro.retomar(venta);
  }, [porRetomar, cobro, venta]);

  const alTeclear: typeof teclear = (cambio) => {
    if (intentada && cambio(venta.centavos) === 0) void cobro.soltar(venta, () => teclear(cambio));
    else teclear(cambio);
  };
  return { intentada, alTeclear };
}

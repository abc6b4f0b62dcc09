import { useState } from 'react';
import { uuid } from '@/lib/device/azar';
import { aCentavos, aDolares, type Centavos } from '@/lib/utils/dinero/centavos';
import { ventaEnEspera } from '../enEspera/ventasEnEspera';
import { lineaSuelta, type Venta } from '../venta/borradorDeLaVenta';
import type { VentaRapida } from './VentaRapida';

const nueva = (canal: string, metodo = '01', centavos = 0): VentaRapida => ({
  dteId: uuid(),
  canal,
  centavos,
  metodo,
  billete: null,
  comprador: null,
  correo: null,
  escrito: '',
});

export const comoVenta = ({ dteId, canal, centavos, comprador, correo }: VentaRapida): Venta => ({
  dteId,
  canal,
  documento: '01',
  lineas: [lineaSuelta({ id: 'venta', name: 'Venta', price: aDolares(centavos) })],
  comprador,
  correo: correo ?? '',
});

export function useVenta({
  montoInicial,
  metodo,
  canal,
  enEspera,
}: NonNullable<ReactNavigation.RootParamList['VentaRapida']> = {}) {
  const [venta, setVenta] = useState(() => {
    const guardada = ventaEnEspera(enEspera);
    return guardada?.clase === 'rapida'
      ? // Its change went back long ago.
        { ...guardada.venta, billete: null }
      : nueva(canal || 'mostrador', metodo, Math.max(0, aCentavos(montoInicial ?? 0) || 0));
  });
  return {
    venta,
    cambiar: (cambios: Partial<VentaRapida>) => setVenta((antes) => ({ ...antes, ...cambios })),
    /** A cleared keypad is another customer's sale: nothing of the earlier one stays. */
    teclear: (cambio: (monto: Centavos) => Centavos) =>
      setVenta((antes) => {
        const centavos = cambio(antes.centavos);
        return centavos === 0
          ? nueva(antes.canal, antes.metodo)
          : { ...antes, centavos, billete: null };
      }),
    empezarOtra: () => setVenta((antes) => nueva(antes.canal)),
  };
}

/** Dollars. */
export const vueltoDe = ({ billete, centavos }: VentaRapida): number =>
  aDolares(Math.max(0, aCentavos(billete ?? 0) - centavos));

import { showAlert } from '@/lib/device/showAlert';
import { destinoDe } from '@/lib/fiscal/catalogos/formasDePago';
import { useAccion } from '@/lib/hooks/useAccion';
import { marcarDevuelto } from './servidor';

/** Asks whether the money of a sale that was paid twice has gone back, and notes it. */
export function useDevolucion(recargar: () => unknown) {
  const { hacer } = useAccion(marcarDevuelto, {
    alTerminar: recargar,
    siFalla: 'No se pudo anotar. Revisa tu conexión e inténtalo de nuevo.',
  });
  return ({ id, payment_method }: { id: string; payment_method: string }) =>
    showAlert(
      'Esta venta ya tiene su documento: devuelve este pago.',
      destinoDe(payment_method) === 'caja'
        ? 'Cuando se lo hayas devuelto a tu cliente, anótalo aquí.'
        : 'Cuando se lo hayas devuelto a tu cliente, anótalo aquí. Si se lo diste en efectivo de tu caja, registra también ese retiro.',
      [
        { text: 'Todavía no', style: 'cancel' },
        { text: 'Ya lo devolví', onPress: () => hacer(id) },
      ],
    );
}

import { showAlert } from '@/lib/device/showAlert';
import { destinoDe } from '@/lib/fiscal/catalogos/formasDePago';
import { useAccion } from '@/lib/hooks/useAccion';
import { marcarDevuelto } from './servidor';

export const NO_SE_ANOTO = 'No se pudo anotar. Revisa tu conexión e inténtalo de nuevo.';

/** Cash that goes back leaves the drawer's sum by itself. What came in otherwise never lay there. */
export const anotarloAqui = (formas: readonly (string | null)[]): string =>
  formas.every((forma) => destinoDe(forma) === 'caja')
    ? 'anótalo aquí, y no como retiro.'
    : 'anótalo aquí. Si le diste en efectivo lo que pagó de otra forma, registra también ese retiro.';

/**
 * Asks whether the money of a sale that was paid twice has gone back, and notes it. Where the sale's document
 * was invalidated, `emitir` issues another one: only a person knows whether the sale still stands.
 */
export function useDevolucion(recargar: () => unknown) {
  const { hacer } = useAccion(marcarDevuelto, {
    alTerminar: recargar,
    siFalla: NO_SE_ANOTO,
  });
  return (pago: { id: string; payment_method: string }, emitir?: () => void) => {
    const yaFue = { text: 'Ya lo devolví', onPress: () => hacer(pago.id) };
    if (emitir)
      return showAlert(
        'El documento de esta venta se anuló',
        `Si le devolviste este pago a tu cliente, ${anotarloAqui([pago.payment_method])} Si la venta sigue en pie, emítele otra factura.`,
        [{ text: 'Cancelar', style: 'cancel' }, yaFue, { text: 'Emitir factura', onPress: emitir }],
      );
    showAlert(
      'Esta venta ya tiene su documento: devuelve este pago.',
      `Cuando se lo hayas devuelto a tu cliente, ${anotarloAqui([pago.payment_method])}`,
      [{ text: 'Todavía no', style: 'cancel' }, yaFue],
    );
  };
}

import { expect, test, vi } from 'vitest';
import type { NavegacionApp } from '@/lib/navegacion';
import type { Encargo } from '../encargos/servidor';

const showAlert = vi.fn();
vi.mock('@/lib/device/showAlert', () => ({ showAlert }));
const { siNoEsLaMisma } = await import('./retomar');
const { useVentasEnEspera } = await import('./ventasEnEspera');
const { ticketNuevo } = await import('../puntoDeVenta/ticket/ticket');

test('a sale that comes to an order, or to what it lacks, is asked about once', () => {
  const pedido = { resto: 'resto', desde: 0, total: 6000, falta: 2200, venta: ticketNuevo() };
  useVentasEnEspera.setState({ encargos: [pedido as unknown as Encargo] });
  const seguir = vi.fn();
  const preguntan = (dteId: string, total: number) => {
    showAlert.mockClear();
    siNoEsLaMisma({} as NavegacionApp, { dteId, total }, { seguir, alSerLaMisma: vi.fn() });
    return showAlert.mock.calls.length === 1;
  };
  expect([preguntan('a', 3800), preguntan('a', 6000), preguntan('a', 2200)]).toEqual([
    false,
    true,
    true,
  ]);
  showAlert.mock.calls[0]![2][0].onPress();
  expect(seguir).toHaveBeenCalledTimes(2);
  expect([preguntan('a', 2200), preguntan('b', 2200)]).toEqual([false, true]);
});

/*
 * Checks when the listener from vaciarAlEmitir empties a ticket whose held sale stops waiting.
 * Each case puts a one-line ticket on hold, makes one change to the shared stores and counts the
 * lines that remain.
 */
import { expect, test, vi } from 'vitest';
import type { Empresa, Fila } from '@/lib/api/filas';
import { useProfileStore } from '@/stores/useProfileStore';
import { vaciarLaMemoria } from '@/stores/vaciarLaMemoria';
import { ponerEnEspera, quitarDeEspera, useVentasEnEspera } from '../../enEspera/ventasEnEspera';

vi.mock('@/screens/restaurant/servidor', () => ({}));
const { crearTicketVivo } = await import('../ticket/crearTicketVivo');
const { vaciarAlEmitir } = await import('./proceedToReview');

// The number is the money held for the sale, in cents. With 0 the line stays, because the listener
// takes a sale that vanishes as given up only if it had cobrado.
test.each([
  ['its card came to nothing', 0, quitarDeEspera, 1],
  ['the person signs out', 500, vaciarLaMemoria, 1],
  ['it was given up', 500, quitarDeEspera, 0],
  [
    'its document came out elsewhere',
    500,
    (dteId: string) => useVentasEnEspera.setState({ salieron: [dteId] }),
    0,
  ],
])('a ticket whose sale waits no more, since %s', async (_, cobrado, pasar, quedan) => {
  useProfileStore.setState({
    profile: { id: 'ana' } as Fila<'profiles'>,
    company: { id: 'e1', mh_environment: '01' } as Empresa,
  });
  useVentasEnEspera.setState({ de: 'ana:e1:01' });
  const ticketVivo = crearTicketVivo();
  ticketVivo.agregarSuelto('Pastel', 10);
  const dejar = vaciarAlEmitir(ticketVivo);
  const ticket = ticketVivo.actual();
  const { dteId } = ticket;
  await ponerEnEspera({ clase: 'ticket', dteId, ticket, borrador: null, total: 1000, cobrado });
  pasar(dteId);
  expect(ticketVivo.actual().lineas).toHaveLength(quedan);
  // Ends both subscriptions, or this ticket would go on reacting to the stores during the next
  // case.
  dejar();
});

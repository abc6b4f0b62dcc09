/*
 * Puts a question before the sign-out when sales are still waiting on this device. A tap first
 * awaits the check of those sales and then reads their store: with nothing missing it goes
 * straight to the sign-out, otherwise the alert decides.
 */
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import type { NavegacionApp } from '@/lib/navegacion';
import { loQueEspera } from '@/screens/pos/enEspera/loQueEspera';
import { revisarLasQueEsperan, useVentasEnEspera } from '@/screens/pos/enEspera/ventasEnEspera';
import { useAuthStore } from '@/stores/useAuthStore';

/** Signs out and leaves, whatever the sign-out answers. */
export function useSalir(navigation: NavegacionApp) {
  const salir = useAccion(async () => {
    await useAuthStore
      .getState()
      .signOut()
      .catch(() => undefined);
    // Replaces the whole stack, so going back cannot return to a signed-in screen.
    navigation.reset({ index: 0, routes: [{ name: 'Welcome' }] });
  });
  const preguntar = useAccion(async () => {
    await revisarLasQueEsperan();
    // Read after the await, so it is the store's present state and not one captured at render.
    const { ventas, salieron } = useVentasEnEspera.getState();
    const { faltan, titulo } = loQueEspera(ventas, salieron);
    if (!faltan) return salir.hacer();
    showAlert(titulo, 'Lo que falta espera en este aparato, sólo para ti.', [
      { text: 'Quedarme', style: 'cancel' },
      { text: 'Salir', onPress: salir.hacer },
    ]);
  });
  // Both count, because the sign-out can start from the alert after the question's own action has
  // ended.
  return { ocupado: salir.ocupado || preguntar.ocupado, hacer: preguntar.hacer };
}

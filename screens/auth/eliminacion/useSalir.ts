import { useAccion } from '@/lib/hooks/useAccion';
import type { NavegacionApp } from '@/lib/navegacion';
import { useAuthStore } from '@/stores/useAuthStore';

/** Signs out and leaves, whatever the sign-out answers. */
export function useSalir(navigation: NavegacionApp) {
  return useAccion(async () => {
    await useAuthStore
      .getState()
      .signOut()
      .catch(() => undefined);
    navigation.reset({ index: 0, routes: [{ name: 'Welcome' }] });
  });
}

/*
 * Ties the dispatcher to the root navigation and the signed-in user, as one shared instance.
 */
import { navegacionRaiz } from '@/lib/navegacion';
import { useAuthStore } from '@/stores/useAuthStore';
import { type Navegacion, repartidorDe } from './repartidorDe';

export const destinos = repartidorDe(
  navegacionRaiz as Navegacion,
  () => !!useAuthStore.getState().user,
);

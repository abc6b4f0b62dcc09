import { crearTienda } from './crearTienda';
import type { Invitacion } from './servidorDePerfil';

/** Teams that ask for somebody who has no company yet. Read with the profile, by `useProfileStore`. */
export const useInvitacionesStore = crearTienda<{ invitaciones: Invitacion[] }>(() => ({
  invitaciones: [],
}));

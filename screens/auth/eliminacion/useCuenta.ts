import { useAuthStore } from '@/stores/useAuthStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { useRol } from '@/stores/useRol';
import type { ModoDeEliminacion } from './textos';

/** Whose account it is, and whether a business hangs on it. */
export function useCuenta() {
  const correo = useAuthStore((s) => s.user?.email ?? '');
  const company = useProfileStore((s) => s.company);
  const { esDueno } = useRol();
  const modo: ModoDeEliminacion = esDueno ? 'dueno' : 'empleado';
  return { correo, company, modo };
}

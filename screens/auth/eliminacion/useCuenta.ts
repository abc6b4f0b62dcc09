import { useAuthStore } from '@/stores/useAuthStore';
import { useProfileStore } from '@/stores/useProfileStore';
import type { ModoDeEliminacion } from './textos';

/** Whose account it is, and whether a business hangs on it. */
export function useCuenta() {
  const correo = useAuthStore((s) => s.user?.email ?? '');
  const company = useProfileStore((s) => s.company);
  const rol = useProfileStore((s) => s.companyUserRole);
  const modo: ModoDeEliminacion = company && rol !== 'employee' ? 'dueno' : 'empleado';
  return { correo, company, modo };
}

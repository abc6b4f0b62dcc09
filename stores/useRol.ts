import { useProfileStore } from './useProfileStore';

function rolDe({
  profile,
  company,
  companyUserRecord,
}: ReturnType<typeof useProfileStore.getState>) {
  if (!profile || !company) return null;
  if (company.owner_id === profile.id) return 'owner';
  return companyUserRecord?.role === 'supervisor' ? 'supervisor' : 'employee';
}

const DIRIGEN: readonly ReturnType<typeof rolDe>[] = ['owner', 'supervisor'];

/** Whether the signed-in person runs the business, now: for whoever asks outside a screen. */
export const dirige = (): boolean => DIRIGEN.includes(rolDe(useProfileStore.getState()));

/**
 * What the signed-in person is to the business, and with it what screens offer; the backend decides
 * again. `rol` is null while there is no business.
 */
export function useRol() {
  const rol = useProfileStore(rolDe);
  const anula = useProfileStore((s) => !!s.companyUserRecord?.can_cancel_dtes);
  const esDueno = rol === 'owner';
  return {
    rol,
    esDueno,
    /** Works for somebody else's business, as supervisor or employee. */
    esMiembro: rol !== null && !esDueno,
    dirige: DIRIGEN.includes(rol),
    puedeAnular: esDueno || anula,
  };
}

import { useProfileStore } from './useProfileStore';

/**
 * What the signed-in person is to the business, and with it what screens offer; the backend decides
 * again. `rol` is null while there is no business.
 */
export function useRol() {
  const rol = useProfileStore(({ profile, company, companyUserRecord }) => {
    if (!profile || !company) return null;
    if (company.owner_id === profile.id) return 'owner';
    return companyUserRecord?.role === 'supervisor' ? 'supervisor' : 'employee';
  });
  const anula = useProfileStore((s) => !!s.companyUserRecord?.can_cancel_dtes);
  const esDueno = rol === 'owner';
  return {
    rol,
    esDueno,
    /** Works for somebody else's business, as supervisor or employee. */
    esMiembro: rol !== null && !esDueno,
    dirige: esDueno || rol === 'supervisor',
    puedeAnular: esDueno || anula,
  };
}

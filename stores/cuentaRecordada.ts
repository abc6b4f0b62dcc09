import type { User } from '@supabase/supabase-js';
import type { Empresa, Lugar, Miembro, Perfil } from '@/lib/api/filas';
import { quienSigueAdentro } from '@/lib/api/supabase';
import { claveDeVista, precargarVistas, recordarVista, vistaRecordada } from '@/lib/db/vistas';
import { useAuthStore } from './useAuthStore';
import { useLocationStore } from './useLocationStore';
import { useProfileStore } from './useProfileStore';

/** What a till needs to know of the person and the business to go on selling. */
interface Cuenta {
  profile: Perfil;
  company: Empresa;
  companyUserRole: 'owner' | 'employee' | null;
  companyUserRecord: Miembro | null;
  locations: Lugar[];
  selectedLocationId: string | null;
}

const claveDe = (usuario: string) => claveDeVista('cuenta', usuario, 'suya');

function recordar() {
  const { profile, company, companyUserRole, companyUserRecord } = useProfileStore.getState();
  const { locations, selectedLocationId } = useLocationStore.getState();
  if (!profile || !company) return;
  const cuenta: Cuenta = {
    profile,
    company,
    companyUserRole,
    companyUserRecord,
    locations,
    selectedLocationId,
  };
  recordarVista(claveDe(profile.id), cuenta);
}

/** Keeps the account on the phone as it is loaded and changed. Like every remembered view it goes at sign-out. */
export function recordarLaCuenta(): void {
  useProfileStore.subscribe((ahora, antes) => {
    if (
      ahora.profile !== antes.profile ||
      ahora.company !== antes.company ||
      ahora.companyUserRecord !== antes.companyUserRecord
    )
      recordar();
  });
  // Emptied at sign-out, which forgets the account too.
  useLocationStore.subscribe(({ locations }) => locations.length > 0 && recordar());
}

/** Whoever is signed in on this phone, as it last knew them; null when it knows too little. */
export async function cuentaRecordada(): Promise<(Cuenta & { user: User }) | null> {
  const user = await quienSigueAdentro();
  await precargarVistas(user?.id);
  const cuenta = user && vistaRecordada<Cuenta>(claveDe(user.id));
  return cuenta && { ...cuenta, user };
}

/** Goes on with that account while the backend can't be reached; Home reads it anew once it can be. */
export function seguirCon({
  user,
  locations,
  selectedLocationId,
  ...cuenta
}: Cuenta & { user: User }): void {
  useAuthStore.setState({ user });
  useProfileStore.setState(cuenta);
  useLocationStore.setState({ locations, selectedLocationId });
}

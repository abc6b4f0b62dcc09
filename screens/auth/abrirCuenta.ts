/*
 * Turns an open session into the name of the first screen to show. The profile is loaded first,
 * because company, role and onboarding state all come from it; the caller does the navigating.
 */
import { destinoDeIngreso } from '@/lib/sesion/destinoDeIngreso';
import { useAuthStore } from '@/stores/useAuthStore';
import { useInvitacionesStore } from '@/stores/useInvitacionesStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { guardarCorreoDelMiembro } from './servidor';

/** Loads who signed in and finds their first screen. Throws when that fails, and may be repeated. */
export async function abrirCuenta(correoDelMiembro?: string) {
  const { session } = useAuthStore.getState();
  if (!session) throw new Error('No hay sesión.');
  const { loadProfile, updateProfile } = useProfileStore.getState();
  await loadProfile(session.user.id);
  // Read again after loading, since a state taken earlier would not hold what loadProfile just
  // stored.
  const { profile, company, companyUserRole } = useProfileStore.getState();
  if (!profile) throw new Error('No hay perfil.');
  const esEmpleado = companyUserRole === 'employee';
  const enEquipo = esEmpleado && !!company;
  if (enEquipo && !profile.onboarding_completed)
    await updateProfile({ onboarding_completed: true, onboarding_step: 'complete' });
  // Neither awaited nor reported: failing to save the address must not delay or stop the way in.
  if (enEquipo && correoDelMiembro)
    guardarCorreoDelMiembro(correoDelMiembro, session.access_token).catch(() => undefined);
  const { destino, porQue } = destinoDeIngreso({
    hayUsuario: true,
    hayPerfil: true,
    hayEmpresa: !!company,
    esEmpleado,
    hayInvitacion: useInvitacionesStore.getState().invitaciones.length > 0,
    mhCompleto: profile.onboarding_completed,
  });
  console.log(`[ingreso] ${destino}: ${porQue}`);
  return destino;
}

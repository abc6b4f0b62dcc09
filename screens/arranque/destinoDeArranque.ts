import { type DestinoDeIngreso, destinoDeIngreso } from '@/lib/sesion/destinoDeIngreso';
import { expulsarDeLaApp, SIN_NEGOCIO } from '@/lib/sesion/vigilante';
import { useAuthStore } from '@/stores/useAuthStore';
import { useInvitacionesStore } from '@/stores/useInvitacionesStore';
import { useProfileStore } from '@/stores/useProfileStore';

export interface Arranque {
  destino: DestinoDeIngreso;
  /** What keeps the business from issuing documents, to be told when it opens. */
  falta?: string[];
}

/**
 * Restores the stored session and finds the first screen. Null: there was no connection or no
 * profile came; the session stays and the splash says so.
 */
export async function destinoDeArranque(): Promise<Arranque | null> {
  await useAuthStore.getState().loadSession();
  const { user, sinConexion } = useAuthStore.getState();
  if (sinConexion) return null;
  if (!user) return { destino: 'Welcome' };
  try {
    await useProfileStore.getState().loadProfile(user.id);
  } catch (error) {
    console.warn('No se pudo cargar la cuenta al abrir; se reintenta:', error);
    return null;
  }
  const { profile, company, companyUserRole, sinNegocio, checkProfileCompletion } =
    useProfileStore.getState();
  if (!profile) return null;
  const { invitaciones } = useInvitacionesStore.getState();
  if (sinNegocio && !invitaciones.length) {
    await expulsarDeLaApp(SIN_NEGOCIO);
    return { destino: 'Welcome' };
  }
  const completitud = company && (await checkProfileCompletion());
  const { destino, porQue } = destinoDeIngreso({
    hayUsuario: true,
    hayPerfil: true,
    hayEmpresa: !!company,
    esEmpleado: companyUserRole === 'employee',
    hayInvitacion: invitaciones.length > 0,
    // Without a read of the certificate, stored credentials are enough.
    mhCompleto: !!(
      completitud?.isComplete ||
      (completitud?.sinLeer && company?.has_mh_credentials)
    ),
  });
  console.log(`[inicio] ${destino}: ${porQue}`);
  const avisar = destino === 'MHCredentials' && completitud && !completitud.sinLeer;
  return { destino, falta: avisar ? completitud.missingSteps : undefined };
}

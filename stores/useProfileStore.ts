/*
 * Holds who is signed in, the business they belong to and their row in its team, and carries out
 * the changes to these. `loadProfile` fills the state at the start, and `loadCompany` refreshes
 * the business afterwards without touching `loading` or `error`. Actions that show progress run
 * through `conProgreso`, which turns a failure into `error` and rethrows it on request. Places and
 * invitations live in stores of their own, but are filled and emptied from here. Whatever outlasts
 * an await is checked against the memory it began in before other stores or services hear of it.
 */
import { type EstadoDelCertificado, getCertificateStatus } from '@/lib/api/certificado';
import type { Empresa, Miembro, PasoDeEntrada, Perfil } from '@/lib/api/filas';
import { mensajeDe } from '@/lib/api/respuestas';
import { subirImagen } from '@/lib/api/subirImagen';
import { precargarVistas } from '@/lib/db/vistas';
import { identifyUser } from '@/lib/posthog';
import { setSentryUser } from '@/lib/sentry';
import { crearTienda } from './crearTienda';
import { perdioSuNegocio } from './negocioConocido';
import * as servidor from './servidorDePerfil';
import { useInvitacionesStore } from './useInvitacionesStore';
import { useLocationStore } from './useLocationStore';
import { mismaMemoria, publicadorDe } from './vaciarLaMemoria';

export interface Completitud {
  isComplete: boolean;
  /** What is missing, in words for the person. */
  missingSteps: string[];
  hasApiPassword: boolean;
  hasCertificate: boolean;
  certificateValid: boolean;
  /** The certificate could not be read: its absence says nothing. */
  sinLeer?: boolean;
}

interface ProfileState {
  profile: Perfil | null;
  company: Empresa | null;
  loading: boolean;
  error: string | null;
  /** The person's own row in the company's team; null for its owner. */
  companyUserRecord: Miembro | null;
  companyUserRole: 'owner' | 'employee' | null;
  /** The business that this phone last knew of is no longer theirs. */
  sinNegocio: boolean;

  loadCompanyUserRecord(userId: string): Promise<void>;
  /** Throws, so that the caller can react. */
  loadProfile(userId: string): Promise<void>;
  /** False: the person has lost the business that was loaded. */
  loadCompany(): Promise<boolean>;
  updateProfile(cambios: Partial<Perfil>): Promise<void>;
  updateOnboardingStep(paso: PasoDeEntrada): Promise<void>;
  completeOnboarding(): Promise<void>;
  /** Throws after writing `error`. `logo` is the address that a picker gave. */
  createCompany(campos: Partial<Empresa>, logo?: string | null): Promise<void>;
  /** Throws after writing `error`. */
  updateCompany(cambios: Partial<Empresa>): Promise<void>;
  checkProfileCompletion(): Promise<Completitud>;
  clearProfile(): void;
}

/** The company a person belongs to: their own first, else the one whose team they are in. */
async function pertenenciaDe(userId: string) {
  // Ownership is asked first and ends the search, so somebody who owns a business and is also in
  // another's team gets their own.
  const propia = await servidor.leerEmpresa({ owner_id: userId });
  if (propia) return { company: propia, companyUserRole: 'owner' as const };
  const miembro = await servidor.leerMiembro(userId);
  const company = miembro && (await servidor.leerEmpresa({ id: miembro.company_id }));
  // A team row whose company cannot be found counts as no company. The role then still reads
  // 'owner', so it proves nothing unless `company` is set. Invitations are read on this branch
  // alone.
  return company
    ? { company, companyUserRole: 'employee' as const, companyUserRecord: miembro }
    : {
        company: null,
        companyUserRole: 'owner' as const,
        invitaciones: await servidor.leerInvitaciones(),
      };
}

function completitudDe(empresa: Empresa, certificado: EstadoDelCertificado): Completitud {
  const hasApiPassword = !!empresa.has_mh_credentials;
  const { hasCertificate, isValid: certificateValid, sinLeer } = certificado;
  // A missing certificate gives one step, not also the one about expiry. With a password and an
  // expired certificate the list is [false, false, 'Certificado vencido…'], which the filter cuts
  // to one step, and `isComplete` is false.
  const missingSteps = [
    !hasApiPassword && 'Configurar contraseña API de Hacienda',
    !hasCertificate && 'Subir certificado digital (.crt)',
    hasCertificate && !certificateValid && 'Certificado vencido - renovar certificado',
  ].filter((paso) => paso !== false);
  return {
    isComplete: !missingSteps.length,
    missingSteps,
    hasApiPassword,
    hasCertificate,
    certificateValid,
    sinLeer,
  };
}

export const useProfileStore = crearTienda<ProfileState>((set, get, tienda) => {
  /** An action that shows progress and writes its failure, which it throws on when asked to. */
  async function conProgreso(
    siFalla: string,
    hacer: (publicar: (parcial: Partial<ProfileState>) => void) => Promise<void>,
    lanzar = false,
  ) {
    const publicar = publicadorDe<ProfileState>(set);
    publicar({ loading: true, error: null });
    try {
      await hacer(publicar);
      publicar({ loading: false });
    } catch (error) {
      // The state is written before the throw, so a caller that catches finds `loading` off and
      // `error` already set. Without `lanzar` the promise resolves, and `error` is the one sign of
      // failure.
      publicar({ loading: false, error: mensajeDe(error, siFalla) });
      if (lanzar) throw error;
    }
  }

  /** Changes of the company so far: a read that began before one is older than what the store has. */
  let cambiosDeEmpresa = 0;

  async function conLogo(empresa: Empresa, logo: string): Promise<Empresa> {
    try {
      // The path contains the company's id, so the row must exist before its logo can be uploaded.
      const logo_url = await subirImagen('profile-images', `logos/${empresa.id}`, logo);
      return await servidor.cambiarEmpresa(empresa.id, { logo_url });
    } catch (error) {
      // By now the company is stored. Throwing here would report its creation as failed, so the
      // record without the logo is answered instead.
      console.warn('La empresa quedó sin logo:', error);
      return empresa;
    }
  }

  return {
    profile: null,
    company: null,
    loading: false,
    error: null,
    companyUserRecord: null,
    companyUserRole: null,
    sinNegocio: false,

    loadCompanyUserRecord: async (userId) => {
      const publicar = publicadorDe(set);
      try {
        const miembro = await servidor.leerMiembro(userId);
        const company = miembro && (await servidor.leerEmpresa({ id: miembro.company_id }));
        // Spreading a null `company` adds nothing, so the business that was loaded stays when none
        // is found.
        publicar({
          companyUserRecord: miembro,
          companyUserRole: miembro ? 'employee' : 'owner',
          ...(company && { company }),
        });
      } catch {
        publicar({ companyUserRecord: null, companyUserRole: 'owner' });
      }
    },

    loadProfile: (userId) =>
      conProgreso(
        'Error al cargar el perfil',
        async (publicar) => {
          // Taken before the reads and asked after them, because the person may have left in
          // between.
          const sigue = mismaMemoria();
          // The three run together, and one rejection fails the whole load. Nothing uses the
          // result of `precargarVistas`, but waiting for it means that it has finished before the
          // profile is published.
          const [profile, suya] = await Promise.all([
            servidor.leerOCrearPerfil(userId),
            pertenenciaDe(userId),
            precargarVistas(userId),
          ]);
          const { invitaciones = [], ...pertenencia } = suya;
          const { company, companyUserRole } = pertenencia;
          const sinNegocio = await perdioSuNegocio(userId, !!company);
          // Read after the awaits, so that it is the row the store holds now and not the one from
          // when the load began.
          const anterior = get().companyUserRecord;
          // A row of another team names places that are not of this company.
          const deOtra = company && anterior?.company_id !== company.id;
          if (sigue()) useInvitacionesStore.setState({ invitaciones });
          // The order of the keys matters: `pertenencia` comes after `companyUserRecord`, so a
          // member's fresh row replaces the earlier one. For an owner it brings no row, and the
          // value chosen by `deOtra` stands.
          publicar({
            profile,
            companyUserRecord: deOtra ? null : anterior,
            sinNegocio,
            ...pertenencia,
            loading: false,
          });
          if (!company || !sigue()) return;
          setSentryUser(profile.id, company.id);
          identifyUser(profile.id, company.id, companyUserRole, company.legal_name);
          // Not awaited, so the profile does not wait for the places. `loadLocations` catches its
          // own failures, which leaves no rejection unhandled.
          useLocationStore.getState().loadLocations(company.id);
        },
        true,
      ),

    loadCompany: async () => {
      const { profile, companyUserRecord, company: cargada } = get();
      if (!profile) return true;
      const publicar = publicadorDe(set);
      // Remembers the count before the reads. If it is 3 here and `updateCompany` makes it 4
      // meanwhile, the record read below may predate that change and is dropped.
      const antes = cambiosDeEmpresa;
      try {
        // The team row is asked for again only when one is already held; an owner is spared that
        // read.
        const [propia, miembro] = await Promise.all([
          servidor.leerEmpresa({ owner_id: profile.id }),
          companyUserRecord && servidor.leerMiembro(profile.id),
        ]);
        const company =
          propia ??
          (companyUserRecord && (await servidor.leerEmpresa({ id: companyUserRecord.company_id })));
        // False needs three things together: a business was loaded, neither read finds one now,
        // and the server denies that the person is still inside. A failed read ends in the catch
        // and answers true, so a lost connection does not count as losing the business.
        if (!company) return !cargada || !(await servidor.sigueAdentro(profile.id));
        // Their place and what they may do change too.
        if (
          miembro?.company_id === company.id &&
          JSON.stringify(miembro) !== JSON.stringify(get().companyUserRecord)
        )
          publicar({ companyUserRecord: miembro });
        // Forms that are open begin from this record: it is replaced only by another one.
        const cambio = JSON.stringify(company) !== JSON.stringify(get().company);
        if (cambio && antes === cambiosDeEmpresa) publicar({ company });
        // The places are read again even when the company's record is unchanged, since they are
        // stored apart from it.
        await useLocationStore.getState().loadLocations(company.id);
      } catch (error) {
        console.warn('No se recargó la empresa:', error);
      }
      return true;
    },

    updateProfile: async (cambios) => {
      const { profile } = get();
      if (!profile) return set({ error: 'No hay perfil para actualizar' });
      await conProgreso('Error al actualizar el perfil', async (publicar) =>
        publicar({ profile: await servidor.cambiarPerfil(profile.id, cambios) }),
      );
    },

    updateOnboardingStep: async (onboarding_step) => {
      const { profile } = get();
      if (!profile) return;
      const publicar = publicadorDe(set);
      try {
        const { updated_at } = await servidor.cambiarPerfil(profile.id, { onboarding_step });
        // Only the two columns that this write concerns are laid over the profile as it stands
        // after the wait, so other fields changed meanwhile are kept.
        publicar({ profile: { ...(get().profile ?? profile), onboarding_step, updated_at } });
      } catch (error) {
        console.warn('No se guardó el paso de la entrada:', error);
      }
    },

    completeOnboarding: async () => {
      const { profile } = get();
      if (!profile) return;
      await conProgreso('Error al completar onboarding', async (publicar) =>
        publicar({
          profile: await servidor.cambiarPerfil(profile.id, {
            onboarding_completed: true,
            onboarding_step: 'completed',
          }),
        }),
      );
    },

    createCompany: async (campos, logo) => {
      const { profile } = get();
      if (!profile) return set({ error: 'No hay perfil disponible' });
      const sigue = mismaMemoria();
      await conProgreso(
        'Error al crear la empresa',
        async (publicar) => {
          const nueva = await servidor.crearEmpresa({ ...campos, owner_id: profile.id });
          // The mail is not awaited and has its own catch: its failure neither delays nor undoes
          // the creation.
          servidor
            .mandarBienvenida(nueva, profile.full_name ?? '')
            .catch((error) => console.warn('No salió el correo de bienvenida:', error));
          const company = logo && !nueva.logo_url ? await conLogo(nueva, logo) : nueva;
          publicar({ company });
        },
        true,
      );
      // Reached only when the creation did not throw. `updateOnboardingStep` takes the profile
      // from the store at that moment, so without `sigue` the step could be written for whoever
      // signed in meanwhile.
      if (sigue()) await get().updateOnboardingStep('mh_credentials');
    },

    updateCompany: async (cambios) => {
      const { company } = get();
      if (!company) return set({ error: 'No hay empresa para actualizar' });
      await conProgreso(
        'Error al actualizar la empresa',
        async (publicar) => {
          const cambiada = await servidor.cambiarEmpresa(company.id, cambios);
          // Raised after the server took the change and with no await before publishing, so a
          // `loadCompany` under way cannot slip between the two. A failed change leaves the count
          // alone.
          cambiosDeEmpresa += 1;
          publicar({ company: cambiada });
        },
        true,
      );
    },

    checkProfileCompletion: async () => {
      const { profile, company } = get();
      if (!profile || !company) {
        return {
          isComplete: false,
          missingSteps: ['Perfil no encontrado'],
          hasApiPassword: false,
          hasCertificate: false,
          certificateValid: false,
        };
      }
      return completitudDe(company, await getCertificateStatus(company.id));
    },

    clearProfile: () => {
      // `true` replaces the whole state instead of merging. The initial state contains the actions
      // too, so they survive.
      set(tienda.getInitialState(), true);
      useLocationStore.setState(useLocationStore.getInitialState(), true);
      useInvitacionesStore.setState({ invitaciones: [] });
    },
  };
});

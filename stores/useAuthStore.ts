/*
 * Signs a person in with a six-digit code sent by mail or SMS, and holds the resulting user and
 * session for the app. Both senders run through `enviar` and both checks through `verificar`,
 * which share the loading flag, the error text and the rethrow, while each road brings its own
 * request and its own wording of failures. A verified code must also load the person's company
 * record before the sign-in stands. `loadSession` settles at startup what a stored session is
 * worth, and the listener then follows the client's later session changes.
 */
import type { Session, User } from '@supabase/supabase-js';
import { create } from 'zustand';
import { llamar } from '@/lib/api/invocar';
import { mensajeDe } from '@/lib/api/respuestas';
import { salirDeEsteAparato, signOut, supabase } from '@/lib/api/supabase';
import { impacto, pulsoDe } from '@/lib/device/haptica';
import { normalizarCorreo, pareceCorreo } from '@/lib/otp/correo';
import { generateAndReserveNonce } from '@/lib/otp/generateAndReserveNonce';
import {
  type FaseDeAcceso,
  mensajeDeAcceso,
  VERIFICACION_CANCELADA,
} from '@/lib/otp/mensajeDeAcceso';
import { opcionesDelCodigo } from '@/lib/otp/paginaDeVerificacion';
import { pedirFichaHumana } from '@/lib/otp/pedirFichaHumana';
import { resetPostHogUser } from '@/lib/posthog';
import { olvidarEsteAparato } from '@/lib/push/avisos';
import { clearSentryUser } from '@/lib/sentry';
import { arranqueCon } from '@/lib/sesion/arranqueCon';
import { cerrarSesionesAnterioresDeEsteAparato } from '@/lib/sesion/cerrarSesionesAnteriores';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { useProfileStore } from './useProfileStore';
import { alVaciarLaMemoria, publicadorDe, vaciarLaMemoria } from './vaciarLaMemoria';

interface AuthState {
  user: User | null;
  session: Session | null;
  loading: boolean;
  /** The last failure, as the sentence that a person reads. */
  error: string | null;
  /** The eight digits that the last code by SMS went to. */
  phoneNumber: string;
  /**
   * Turns true with each outcome of `loadSession`, even without a connection; nothing here sets it
   * back to false.
   */
  initialized: boolean;
  /** A stored session could not be confirmed for want of a connection: it stays and the app waits. */
  sinConexion: boolean;
  /** The mail could not be sent through no fault of the person's: offer the phone. */
  ofrecerOtraPuerta: boolean;

  /** These four throw after writing `error`, so that the screen stays where it is. */
  sendOTPCorreo(correo: string): Promise<void>;
  sendOTP(telefono: string): Promise<void>;
  verifyOTPCorreo(correo: string, codigo: string): Promise<void>;
  verifyOTP(telefono: string, codigo: string): Promise<void>;
  /** Throws after writing `error`; the session then stays. */
  signOut(): Promise<void>;
  loadSession(): Promise<void>;
  clearError(): void;
  setPhoneNumber(telefono: string): void;
}

/**
 * What a failure writes into the state. The mail road adds whether to offer the phone; the phone
 * road leaves that flag out, so its earlier value stays.
 */
type Falla = Pick<AuthState, 'error'> & Partial<Pick<AuthState, 'ofrecerOtraPuerta'>>;

/**
 * The signed-out values, shared by the initial state, the sign-out, the memory clearing and the
 * listener, so that none of them keeps a leftover phone number.
 */
const SIN_SESION = { user: null, session: null, phoneNumber: '' };
/**
 * Tested before any request: "12345" or "12 456" fails on the phone without asking the backend.
 */
const CODIGO = /^\d{6}$/;

/**
 * Anything may be thrown, so a null or an error without a message becomes an empty text instead of
 * a second failure.
 */
const textoDe = (error: unknown) => (error as Error | null)?.message ?? '';

/** Failures of the mail road name their status too: the verdict looks for it. */
const conEstado = ({ status, message }: { status?: number; message: string }) =>
  new Error(`${status ?? ''} ${message}`);

const fallaPorCorreo =
  (fase: FaseDeAcceso) =>
  (error: unknown): Falla => {
    const { texto, ofrecerOtraPuerta } = mensajeDeAcceso(textoDe(error), fase);
    return { error: texto, ofrecerOtraPuerta };
  };

/**
 * Only a closed check gets its sentence from the access verdicts; other failures go through
 * `mensajeDe`, with `porDefecto` as the fallback for this step.
 */
const fallaPorTelefono =
  (fase: FaseDeAcceso, porDefecto: string) =>
  (error: unknown): Falla => ({
    error:
      textoDe(error) === VERIFICACION_CANCELADA
        ? mensajeDeAcceso(VERIFICACION_CANCELADA, fase).texto
        : mensajeDe(error, porDefecto),
  });

/** The check that a person asks for the code; who closes it gets none. */
async function opcionesHumanas() {
  const ficha = await pedirFichaHumana();
  // Thrown as a known constant, because both failure mappers recognise a cancellation by this
  // exact message.
  if (ficha.estado === 'cancelada') throw new Error(VERIFICACION_CANCELADA);
  return { options: opcionesDelCodigo(ficha) };
}

export const useAuthStore = create<AuthState>()((set) => {
  // `pedir` returns the state to merge on success, so nothing it found out is stored when it
  // throws. `falla` words the error for the state, while the caller receives the original one.
  async function enviar(pedir: () => Promise<Partial<AuthState>>, falla: (e: unknown) => Falla) {
    const publicar = publicadorDe<AuthState>(set);
    publicar({ loading: true, error: null });
    try {
      const cambios = await pedir();
      pulsoDe('exito');
      publicar({ ...cambios, loading: false });
    } catch (error) {
      pulsoDe('error');
      publicar({ loading: false, ...falla(error) });
      throw error;
    }
  }

  async function verificar(
    comprobar: () => Promise<{ user: User; session: Session }>,
    alEntrar: Partial<AuthState>,
    falla: (e: unknown) => Falla,
  ) {
    const publicar = publicadorDe<AuthState>(set);
    publicar({ loading: true, error: null });
    // Separates a refused code from a failure after the backend had already opened a session; only
    // the second has something to undo.
    let entro = false;
    try {
      const acceso = await comprobar();
      entro = true;
      pulsoDe('exito');
      publicar({ ...acceso, ...alEntrar, loading: false });
      cerrarSesionesAnterioresDeEsteAparato();
      // Awaited inside the `try` on purpose: if the company record can't be loaded, the sign-in
      // just published is taken back below.
      await useProfileStore.getState().loadCompanyUserRecord(acceso.user.id);
    } catch (error) {
      pulsoDe('error');
      // A new session that can't be used is not left behind. A wrong code made none: whoever is signed
      // in then, in another tab, stays.
      if (entro) await salirDeEsteAparato();
      // Spreading `false` adds nothing, so after a wrong code the user and session in the state
      // remain untouched.
      publicar({ loading: false, ...(entro && { user: null, session: null }), ...falla(error) });
      throw error;
    }
  }

  return {
    ...SIN_SESION,
    loading: false,
    error: null,
    initialized: false,
    sinConexion: false,
    ofrecerOtraPuerta: false,

    sendOTPCorreo: (direccion) =>
      enviar(async () => {
        if (!pareceCorreo(direccion)) throw new Error('Escribe un correo válido');
        const email = normalizarCorreo(direccion);
        const opciones = await opcionesHumanas();
        const { error: sinPreparar } = await llamar('preparar-acceso-por-correo', { email }, 5_000);
        // An error returned by the preparation is only logged, and the code is requested all the
        // same.
        if (sinPreparar)
          console.warn('[acceso] no se pudo preparar el correo:', sinPreparar.message);
        const { error } = await supabase.auth.signInWithOtp({ email, ...opciones });
        if (error) throw conEstado(error);
        return { ofrecerOtraPuerta: false };
      }, fallaPorCorreo('enviar')),

    sendOTP: (telefono) =>
      enviar(
        async () => {
          const phoneNumber = soloDigitos(telefono);
          // Eight digits that begin with 2, 6 or 7: 71234567 passes and becomes +50371234567,
          // while 51234567 or a number of seven digits is refused before the human check opens.
          if (!/^[267]\d{7}$/.test(phoneNumber)) throw new Error('Número de teléfono inválido');
          const phone = `+503${phoneNumber}`;
          const opciones = await opcionesHumanas();
          // A nonce that can't be reserved doesn't hold back the SMS.
          await generateAndReserveNonce(phone).catch(() => undefined);
          const { error } = await supabase.auth.signInWithOtp({ phone, ...opciones });
          // These two are told apart by the backend's message text and must come before the
          // general throw, which would pass on the raw error.
          if (error?.message.includes('rate limit'))
            throw new Error('Demasiados intentos. Espera 5 minutos e intenta de nuevo');
          if (error?.message.includes('Invalid phone'))
            throw new Error('Número de teléfono inválido');
          if (error) throw error;
          return { phoneNumber };
        },
        fallaPorTelefono('enviar', 'Error al enviar código'),
      ),

    verifyOTPCorreo: (direccion, codigo) =>
      verificar(
        async () => {
          if (!CODIGO.test(codigo)) throw new Error('Código inválido');
          const { data, error } = await supabase.auth.verifyOtp({
            email: normalizarCorreo(direccion),
            token: codigo,
            type: 'email',
          });
          if (error) throw conEstado(error);
          // An answer without an error may still carry no session, and the state needs both parts.
          if (!data.session || !data.user) throw new Error('sin sesión tras verificar');
          return { user: data.user, session: data.session };
        },
        { ofrecerOtraPuerta: false },
        fallaPorCorreo('verificar'),
      ),

    verifyOTP: (telefono, codigo) =>
      verificar(
        async () => {
          if (!CODIGO.test(codigo)) throw new Error('Código inválido');
          const { data, error } = await supabase.auth.verifyOtp({
            phone: `+503${soloDigitos(telefono)}`,
            token: codigo,
            type: 'sms',
          });
          if (error && /expired|invalid/.test(error.message))
            throw new Error('Código incorrecto. Verifica e intenta de nuevo.');
          if (error?.message.includes('rate limit'))
            throw new Error('Demasiados intentos. Espera 5 minutos');
          if (error) throw error;
          if (!data.session || !data.user) throw new Error('Error en la verificación');
          return { user: data.user, session: data.session };
        },
        {},
        fallaPorTelefono('verificar', 'Error al verificar código'),
      ),

    signOut: async () => {
      set({ loading: true, error: null });
      try {
        // The order matters: if this or the backend sign-out throws, the steps below are skipped,
        // so the stores keep their data and the person stays signed in.
        await olvidarEsteAparato();
        await signOut();
        vaciarLaMemoria();
        resetPostHogUser();
        clearSentryUser();
        impacto('medio');
        set({ ...SIN_SESION, loading: false });
      } catch (error) {
        pulsoDe('error');
        set({ loading: false, error: mensajeDe(error, 'Error al cerrar sesión') });
        throw error;
      }
    },

    loadSession: async () => {
      const publicar = publicadorDe<AuthState>(set);
      publicar({ loading: true });
      // A returned error and a rejected promise end in the same shape, so the switch below handles
      // both alike.
      const { session, error } = await supabase.auth.getSession().then(
        ({ data, error }) => ({ session: data.session, error: error as unknown }),
        (error: unknown) => ({ session: null, error }),
      );
      const listo = { loading: false, initialized: true };
      switch (arranqueCon({ haySesion: !!session, error })) {
        case 'adentro':
          return publicar({ ...listo, user: session!.user, session, sinConexion: false });
        case 'sin_conexion':
          console.warn('Sesión guardada sin confirmar (sin red): se espera, no se cierra.', error);
          // User and session are left as they were, not cleared.
          return publicar({ ...listo, sinConexion: true });
        case 'afuera':
          // Without an error there was simply no stored session, hence nothing to remove from the
          // device.
          if (error) await salirDeEsteAparato();
          return publicar({ ...listo, user: null, session: null, sinConexion: false });
      }
    },

    clearError: () => set({ error: null }),
    setPhoneNumber: (phoneNumber) => set({ phoneNumber }),
  };
});

// `initialized` is left out, so clearing the memory doesn't put the app back to before its first
// load.
alVaciarLaMemoria(() =>
  useAuthStore.setState({ ...SIN_SESION, loading: false, error: null, sinConexion: false }),
);

/**
 * Lives outside the store, so repeated calls subscribe once and clearing the state can't cause a
 * second subscription.
 */
let escuchando = false;

/** Keeps the store in step with the backend client's session, for the whole run. */
export function initializeAuthListener(): void {
  if (escuchando) return;
  escuchando = true;
  supabase.auth.onAuthStateChange((evento, session) => {
    // Only an explicit sign-out empties the state; another event that comes without a session
    // changes nothing.
    if (evento === 'SIGNED_OUT') useAuthStore.setState(SIN_SESION);
    else if (session) useAuthStore.setState({ user: session.user, session, sinConexion: false });
  });
}

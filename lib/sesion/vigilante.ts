import type { RealtimeChannel, Session } from '@supabase/supabase-js';
import { AppState } from 'react-native';
import { cuandoCierrenEstaSesion } from '@/lib/api/peticion';
import { salirDeEsteAparato, supabase } from '@/lib/api/supabase';
import { showAlert } from '@/lib/device/showAlert';
import { navegacionRaiz } from '@/lib/navegacion';
import { resetPostHogUser } from '@/lib/posthog';
import { clearSentryUser } from '@/lib/sentry';
import { yaSeElimino } from './eliminacionPedida';
import {
  CADA_CUANTO_SE_PREGUNTA_MS,
  EVENTO_DE_CIERRE,
  esDeEstaSesion,
  sesionDelToken,
  temaDeLaSesion,
} from './protocolo';
import {
  fueSalidaPropia,
  salidaPropiaEnCurso,
  salioOtraPestana,
  terminarSalidaPropia,
} from './salidaPropia';

/**
 * Ends the app on this device when its session is closed from elsewhere. The news comes by four
 * roads (a broadcast, a refused request, a question every minute, a sign-out nobody announced);
 * whichever comes first expels, and the others find it done.
 */
let adentro = false;
/** The last access token: with it the backend still says why the session ended. */
let ficha: string | undefined;
let actual: string | null = null;
let tema: string | null = null;
let canal: RealtimeChannel | null = null;
let expulsando = false;
let vaciar: (() => void) | null = null;

function soltarCanal() {
  const viejo = canal;
  canal = null;
  tema = null;
  if (viejo) supabase.removeChannel(viejo).catch(() => undefined);
}

/** Shows only that screen, as soon as there is a navigator; after ten seconds without one gives up. */
async function irAlInicio(name: 'Welcome' | 'Splash' = 'Welcome') {
  for (let vez = 0; vez <= 50; vez += 1) {
    if (navegacionRaiz.isReady()) return navegacionRaiz.reset({ index: 0, routes: [{ name }] });
    await new Promise((listo) => setTimeout(listo, 200));
  }
}

function olvidarALaPersona() {
  vaciar?.();
  resetPostHogUser();
  clearSentryUser();
}

type Noticia = readonly [titulo: string, mensaje: string];

const DESDE_OTRO_LUGAR: Noticia = [
  'Se cerró tu sesión',
  'Tu sesión en este aparato se cerró desde otro lugar. Si fuiste tú, vuelve a entrar con un código. Si NO fuiste tú, alguien más tiene acceso: vuelve a entrar, cierra en Ajustes → «Dónde está abierta tu cuenta» los aparatos que no reconozcas y cambia la contraseña de tu correo.',
];
const CUENTA_ELIMINADA: Noticia = [
  'Tu cuenta se eliminó',
  'Llegó la fecha que pediste: tu cuenta ya no está en Quintavela.',
];
export const SIN_NEGOCIO: Noticia = [
  'Ya no tienes acceso a este negocio',
  'Te dieron de baja o el negocio cerró su cuenta: si es un error, habla con quien lo administra.',
];

/** An account whose day has come ends all its sessions: nobody else is behind that. */
async function porQueSeCerro(): Promise<Noticia> {
  if (yaSeElimino()) return CUENTA_ELIMINADA;
  const { error } = await supabase.auth.getUser(ficha);
  return error?.code === 'user_not_found' ? CUENTA_ELIMINADA : DESDE_OTRO_LUGAR;
}

/** Ends the session on this device, and says why: unless told, as the backend has it. */
export async function expulsarDeLaApp(noticia?: Noticia): Promise<void> {
  if (expulsando || salidaPropiaEnCurso()) return;
  expulsando = true;
  adentro = false;
  soltarCanal();
  try {
    const enElInicio = irAlInicio();
    await salirDeEsteAparato();
    olvidarALaPersona();
    await enElInicio;
    showAlert(...(noticia ?? (await porQueSeCerro().catch(() => DESDE_OTRO_LUGAR))));
  } finally {
    setTimeout(() => {
      expulsando = false;
    }, 5_000);
  }
}

/** Another tab has let somebody else in: nothing of the first person may go on under that session. */
async function empezarDeNuevo(anterior: string) {
  olvidarALaPersona();
  const guardada = () =>
    supabase.auth.getSession().then(
      ({ data }) => data.session?.user.id,
      () => null,
    );
  // The news may come before this tab's storage holds the new session.
  for (let vez = 0; vez < 50 && (await guardada()) === anterior; vez += 1)
    await new Promise((listo) => setTimeout(listo, 20));
  await irAlInicio('Splash');
}

const expulsarSiEs = (sesion: string | null) => {
  if (adentro && esDeEstaSesion(sesion, actual)) expulsarDeLaApp();
};

async function escuchar(sesion: Session) {
  const id = sesionDelToken(sesion.access_token);
  const nuevo = id && temaDeLaSesion(id);
  // A renewed token of the same session keeps its channel.
  if (nuevo === tema) return;
  soltarCanal();
  if (!nuevo) return;
  tema = nuevo;
  await supabase.realtime.setAuth(sesion.access_token).catch(() => undefined);
  if (tema !== nuevo) return;
  canal = supabase
    .channel(nuevo, { config: { private: true } })
    .on('broadcast', { event: EVENTO_DE_CIERRE }, () => expulsarSiEs(id))
    .subscribe();
}

async function preguntarSiSigue() {
  if (!adentro || expulsando) return;
  const { data } = await supabase.auth.getSession();
  if (!data.session) return;
  const id = sesionDelToken(data.session.access_token);
  const { error } = await supabase.auth.getUser();
  const cerrada =
    ['session_not_found', 'user_not_found'].includes(error?.code ?? '') ||
    (error?.status === 403 && /session/i.test(error.message));
  if (cerrada) expulsarSiEs(id);
}

/**
 * Starts the guard, once for the whole run. `alSalir` empties what the app holds of the person, whose id
 * `quienEsta` answers.
 */
export function vigilarEstaSesion(alSalir: () => void, quienEsta: () => string | undefined): void {
  if (vaciar) return;
  vaciar = alSalir;
  cuandoCierrenEstaSesion(expulsarSiEs);

  supabase.auth.onAuthStateChange((evento, sesion) => {
    // The client is locked inside its own event: what asks it something waits for the next turn.
    if (evento === 'SIGNED_OUT') {
      const propia = fueSalidaPropia();
      // Who went on without a connection was let in before their session could be confirmed.
      const estaba = adentro || !!quienEsta();
      adentro = false;
      actual = null;
      soltarCanal();
      if (!estaba) return;
      if (!propia) setTimeout(expulsarDeLaApp, 0);
      else if (salioOtraPestana()) {
        irAlInicio();
        olvidarALaPersona();
      }
    } else if (sesion) {
      const id = sesionDelToken(sesion.access_token);
      if (evento === 'SIGNED_IN' && id !== actual) terminarSalidaPropia();
      const cargada = quienEsta();
      adentro = true;
      actual = id;
      ficha = sesion.access_token;
      if (cargada && cargada !== sesion.user.id) setTimeout(empezarDeNuevo, 0, cargada);
      setTimeout(escuchar, 0, sesion);
    }
  });

  const preguntar = () => {
    if (AppState.currentState === 'active') preguntarSiSigue().catch(() => undefined);
  };
  AppState.addEventListener('change', preguntar);
  setInterval(preguntar, CADA_CUANTO_SE_PREGUNTA_MS);
}

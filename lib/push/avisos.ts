import { Linking } from 'react-native';
import { supabase } from '@/lib/api/supabase';
import { PUSH_PROJECT_ID } from '@/lib/config';
import { type ServicioDeAvisos, servicioDeAvisos } from '@/lib/device/notificaciones';
import { conPlazo } from '@/lib/utils/conPlazo';

/** Notices on the phone. Nothing here throws: a failure is an empty answer or a state. */
export type EstadoDeAvisos = 'no-disponible' | 'activos' | 'apagados' | 'bloqueados';

const LIMITE_AL_OLVIDAR_MS = 3_000;

const canalesDe = ({ AndroidImportance }: ServicioDeAvisos) => ({
  pagos: {
    name: 'Pagos recibidos',
    importance: AndroidImportance.MAX,
    vibrationPattern: [0, 250, 250, 250],
    lightColor: '#22C55E',
  },
  equipo: {
    name: 'Tu equipo',
    description: 'Cuando alguien de tu equipo marca entrada o salida.',
    importance: AndroidImportance.HIGH,
    lightColor: '#22C55E',
  },
  seguridad: {
    name: 'Seguridad',
    description: 'Cuando alguien entra a Quintavela, sobre todo desde un aparato nuevo.',
    importance: AndroidImportance.MAX,
    vibrationPattern: [0, 400, 200, 400],
    lightColor: '#EF4444',
  },
});

let presentacionPuesta = false;

async function preparar(servicio: ServicioDeAvisos) {
  if (!presentacionPuesta) {
    presentacionPuesta = true;
    servicio.setNotificationHandler({
      handleNotification: async () => ({
        shouldShowAlert: true,
        shouldShowBanner: true,
        shouldShowList: true,
        shouldPlaySound: true,
        shouldSetBadge: false,
      }),
    });
  }
  for (const [id, canal] of Object.entries(canalesDe(servicio)))
    await servicio.setNotificationChannelAsync(id, { sound: 'default', ...canal });
}

export async function prepararAvisosAlArrancar(): Promise<void> {
  try {
    const servicio = await servicioDeAvisos();
    if (servicio) await preparar(servicio);
  } catch {
    // The registration prepares them again.
  }
}

async function fichaDelAparato(servicio: ServicioDeAvisos): Promise<string | null> {
  const { data } = await servicio.getExpoPushTokenAsync({
    projectId: PUSH_PROJECT_ID || undefined,
  });
  return typeof data === 'string' && data ? data : null;
}

/** Registers this device for a company's notices, asking for the permission while that is possible. */
export async function registerForPush(empresa: string | null | undefined): Promise<string | null> {
  try {
    const servicio = empresa ? await servicioDeAvisos() : null;
    if (!servicio) return null;
    await preparar(servicio);
    let permiso = await servicio.getPermissionsAsync();
    if (!permiso.granted && permiso.canAskAgain !== false)
      permiso = await servicio.requestPermissionsAsync();
    if (!permiso.granted) return null;
    const ficha = await fichaDelAparato(servicio);
    if (!ficha) return null;
    const { error } = await supabase.rpc('registrar_aparato_para_avisos', {
      p_token: ficha,
      p_plataforma: 'android',
      p_empresa: empresa,
    });
    return error ? null : ficha;
  } catch {
    return null;
  }
}

export async function estadoDeAvisos(): Promise<EstadoDeAvisos> {
  try {
    const servicio = await servicioDeAvisos();
    if (!servicio) return 'no-disponible';
    const { granted, canAskAgain } = await servicio.getPermissionsAsync();
    if (granted) return 'activos';
    return canAskAgain === false ? 'bloqueados' : 'apagados';
  } catch {
    return 'no-disponible';
  }
}

/** Turns notices on and answers how they stand; what only the phone's settings can change opens them. */
export async function activarAvisos(empresa: string): Promise<EstadoDeAvisos> {
  const servicio = await servicioDeAvisos();
  if (!servicio) return 'no-disponible';
  const permiso = await servicio.getPermissionsAsync().catch(() => null);
  if (permiso && !permiso.granted && permiso.canAskAgain === false) {
    await Linking.openSettings().catch(() => undefined);
    return 'bloqueados';
  }
  if (await registerForPush(empresa)) return 'activos';
  const estado = await estadoDeAvisos();
  // Permission alone brings no notice: the person must be able to try again.
  return estado === 'activos' ? 'apagados' : estado;
}

async function olvidar() {
  try {
    const servicio = await servicioDeAvisos();
    const permiso = await servicio?.getPermissionsAsync();
    const ficha = servicio && permiso?.granted && (await fichaDelAparato(servicio));
    if (ficha) await supabase.rpc('olvidar_este_aparato', { p_token: ficha });
  } catch {
    // The backend drops the registration with its session too.
  }
}

/** Ends the notices of this device, without holding a sign-out for more than three seconds. */
export async function olvidarEsteAparato(): Promise<void> {
  await conPlazo(olvidar(), LIMITE_AL_OLVIDAR_MS).catch(() => undefined);
}

/**
 * Calls back with the data of every tapped notice, the tap that opened the app included. Answers the
 * function that stops it.
 */
export function escucharToquesDeAvisos(
  alTocar: (datos: Record<string, unknown>) => void,
): () => void {
  let parar: (() => void) | undefined;
  let escuchando = true;
  const avisar = (
    respuesta: { notification: { request: { content: { data?: unknown } } } } | null,
  ) => {
    const datos = respuesta?.notification.request.content.data;
    if (escuchando && datos) alTocar(datos as Record<string, unknown>);
  };
  (async () => {
    try {
      const servicio = await servicioDeAvisos();
      if (!servicio || !escuchando) return;
      const inicial = servicio.getLastNotificationResponse();
      // Told once: the content may be drawn anew in the same run.
      if (inicial) servicio.clearLastNotificationResponse();
      avisar(inicial);
      const suscripcion = servicio.addNotificationResponseReceivedListener(avisar);
      parar = () => suscripcion.remove();
    } catch {
      // Without the service no notice is tapped either.
    }
  })();
  return () => {
    escuchando = false;
    parar?.();
  };
}

import { Camera } from 'expo-camera';
import { useCallback, useEffect, useState } from 'react';
import { Linking } from 'react-native';
import { prepararLector } from '@/lib/device/lectorDeCodigos';

type Estado = 'preguntando' | 'lista' | 'sinPermiso' | 'sinLector';

/** Asks for the camera as the screen opens, and again on request. */
export function useCamara() {
  const [estado, setEstado] = useState<Estado>('preguntando');
  const pedir = useCallback(async (aMano: boolean) => {
    const [permiso, lector] = await Promise.allSettled([
      Camera.requestCameraPermissionsAsync(),
      prepararLector(),
    ]);
    const respuesta = permiso.status === 'fulfilled' ? permiso.value : null;
    if (respuesta?.granted) return setEstado(lector.status === 'fulfilled' ? 'lista' : 'sinLector');
    setEstado('sinPermiso');
    // Refused for good, the phone no longer asks.
    if (aMano && respuesta?.canAskAgain === false) Linking.openSettings().catch(() => undefined);
  }, []);
  useEffect(() => void pedir(false), [pedir]);
  return { estado, pedirOtraVez: () => pedir(true), alFallar: () => setEstado('sinPermiso') };
}

import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useRef } from 'react';
import { useAlVolverAlFrente } from '@/lib/hooks/useAlVolverAlFrente';
import type { NavegacionApp } from '@/lib/navegacion';
import { expulsarDeLaApp, SIN_NEGOCIO } from '@/lib/sesion/vigilante';
import { leerEliminacion } from '@/screens/auth/eliminacion/servidor';
import { useProfileStore } from '@/stores/useProfileStore';

const CINCO_MINUTOS = 300_000;

/**
 * An app stays open for days. Each time its first screen comes to the front, and now and then while another
 * one covers it, it hears what changed elsewhere: the business went live, let this person go, or is about
 * to be deleted.
 */
export function useNegocioAlDia(navigation: NavegacionApp) {
  const recienAbierta = useRef(true);

  const revisar = useCallback(async () => {
    // The first look follows the load that led here.
    const primera = recienAbierta.current;
    recienAbierta.current = false;
    if (!primera && !(await useProfileStore.getState().loadCompany()))
      return expulsarDeLaApp(SIN_NEGOCIO);
    const seBorraEl = await leerEliminacion().catch(() => null);
    if (seBorraEl && navigation.isFocused())
      navigation.replace('CuentaEnEliminacion', { seBorraEl });
  }, [navigation]);

  useFocusEffect(
    useCallback(() => {
      revisar();
    }, [revisar]),
  );
  useAlVolverAlFrente(revisar);
  useEffect(() => {
    const reloj = setInterval(revisar, CINCO_MINUTOS);
    return () => clearInterval(reloj);
  }, [revisar]);
}

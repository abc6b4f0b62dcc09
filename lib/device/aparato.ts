/*
 * Gathers the app's version and the phone's maker, model and system, asking `expo-device` first
 * and React Native's constants where that has no answer.
 */
import Constants, { ExecutionEnvironment } from 'expo-constants';
import * as Device from 'expo-device';
import { Platform } from 'react-native';
import type { Aparato } from '@/lib/api/agente';

/** What this phone says of itself, or null when it says nothing. */
export function describirAparato(): Aparato | null {
  // The cast allows reading names that only Android's constants carry; elsewhere they give
  // undefined.
  const constantes = Platform.constants as Record<string, unknown>;
  return {
    version: Constants.expoConfig?.version,
    fabricante: Device.manufacturer ?? constantes.Manufacturer,
    modelo: Device.modelName ?? constantes.Model,
    sistema: Device.osName ?? 'Android',
    versionDelSistema: Device.osVersion ?? Platform.Version ?? constantes.Release,
    enDesarrollo: Constants.executionEnvironment === ExecutionEnvironment.StoreClient,
  };
}

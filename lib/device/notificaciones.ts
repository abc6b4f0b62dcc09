import Constants, { ExecutionEnvironment } from 'expo-constants';
import { isDevice } from 'expo-device';

export type ServicioDeAvisos = typeof import('expo-notifications');

/** The phone's push facility, or null where it cannot work: the development host and emulators. */
export async function servicioDeAvisos(): Promise<ServicioDeAvisos | null> {
  if (Constants.executionEnvironment === ExecutionEnvironment.StoreClient || !isDevice) return null;
  try {
    return await import('expo-notifications');
  } catch {
    return null;
  }
}

import { setItemAsync } from 'expo-secure-store';

/** Keeps a text in the phone's encrypted store. */
export const guardarSecreto = (clave: string, valor: string): Promise<void> =>
  setItemAsync(clave, valor);

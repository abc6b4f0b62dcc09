import AsyncStorage from '@react-native-async-storage/async-storage';

export interface Almacen {
  getItem(clave: string): Promise<string | null>;
  setItem(clave: string, valor: string): Promise<void>;
  removeItem(clave: string): Promise<void>;
  getAllKeys(): Promise<readonly string[]>;
  multiGet(claves: string[]): Promise<readonly (readonly [string, string | null])[]>;
  multiRemove(claves: string[]): Promise<void>;
}

/** The device's key-value store: plain texts that outlive the run. No secrets. */
export const almacen: Almacen = AsyncStorage;

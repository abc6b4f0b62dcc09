import { conPlazo } from '@/lib/utils/conPlazo';

export type Valor = string | number | null;

/** A SQLite database as far as the app uses it. */
export interface Base {
  execAsync(sql: string): Promise<void>;
  runAsync(sql: string, valores: Valor[]): Promise<{ changes: number }>;
  getAllAsync<T>(sql: string, valores: Valor[]): Promise<T[]>;
}

/** Opens a file of the app's own, creating it. A browser that cannot may also never answer. */
export async function abrirBase(nombre: string): Promise<Base> {
  const { openDatabaseAsync } = await import('expo-sqlite');
  return conPlazo(openDatabaseAsync(nombre), 10_000);
}

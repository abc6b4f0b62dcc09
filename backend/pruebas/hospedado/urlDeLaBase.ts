import { inject } from 'vitest';
import type { Consultable } from '@/backend/server/base';

/** Where another process finds a test's database. */
export async function urlDeLaBase(base: Consultable): Promise<string> {
  const [esta] = await base.consulta('select current_database() as nombre');
  return `${inject('postgres')}/${esta!.nombre}`;
}

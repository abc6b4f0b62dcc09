import type { Entorno } from '@/backend/functions/_comun/entorno';
import type { Ajustes } from './ajustes';
import type { Base } from './base';

/** What every part of one running backend shares. */
export interface Contexto {
  base: Base;
  ajustes: Ajustes;
  /** The same, as functions see it. */
  entorno: Entorno;
}

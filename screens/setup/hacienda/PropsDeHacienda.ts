/*
 * The props that `Conectar` and `YaConectada` have in common.
 */
import type { Empresa } from '@/lib/api/filas';
import type { NavegacionApp } from '@/lib/navegacion';

export interface PropsDeHacienda {
  empresa: Empresa;
  navigation: NavegacionApp;
}

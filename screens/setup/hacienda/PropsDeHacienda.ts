import type { Empresa } from '@/lib/filas';
import type { NavegacionApp } from '@/lib/navegacion';

export interface PropsDeHacienda {
  empresa: Empresa;
  navigation: NavegacionApp;
}

import type { NavegacionApp } from '@/lib/navegacion';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { useProfileStore } from '@/stores/useProfileStore';

/** Opens the business's form at the first thing that its invoices lack. */
export function completarElNegocio(navigation: NavegacionApp) {
  const falta = soloDigitos(useProfileStore.getState().company?.nrc) ? 'email' : 'nrc';
  navigation.navigate('CompanyInfo', { editMode: true, falta });
}

/** The buttons under what a business lacks. */
export const ofrecerCompletarlo = (navigation: NavegacionApp) => [
  { text: 'Completar mis datos', onPress: () => completarElNegocio(navigation) },
  { text: 'Ahora no', style: 'cancel' as const },
];

import { PorConstruir } from '@/ui/PorConstruir';

export function CierreDeCajaScreen() {
  return <PorConstruir />;
}

import { PorConstruir } from '@/ui/PorConstruir';

export function PuntoDeVentaScreen() {
  return <PorConstruir />;
}

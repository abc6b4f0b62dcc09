import { PorConstruir } from '@/ui/PorConstruir';

export function VentaRapidaScreen() {
  return <PorConstruir />;
}

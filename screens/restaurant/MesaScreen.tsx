import { PorConstruir } from '@/ui/PorConstruir';

export function MesaScreen() {
  return <PorConstruir />;
}

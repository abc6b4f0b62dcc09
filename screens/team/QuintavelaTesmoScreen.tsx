import { PorConstruir } from '@/ui/PorConstruir';

export function QuintavelaTesmoScreen() {
  return <PorConstruir />;
}

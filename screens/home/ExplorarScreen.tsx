import { PorConstruir } from '@/ui/PorConstruir';

export function ExplorarScreen() {
  return <PorConstruir />;
}

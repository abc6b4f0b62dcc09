import { PorConstruir } from '@/ui/PorConstruir';

export function ComisionesScreen() {
  return <PorConstruir />;
}

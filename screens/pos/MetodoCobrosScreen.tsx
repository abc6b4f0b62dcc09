import { PorConstruir } from '@/ui/PorConstruir';

export function MetodoCobrosScreen() {
  return <PorConstruir />;
}

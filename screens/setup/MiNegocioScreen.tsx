import { PorConstruir } from '@/ui/PorConstruir';

export function MiNegocioScreen() {
  return <PorConstruir />;
}

import { PorConstruir } from '@/ui/PorConstruir';

export function ContingenciasScreen() {
  return <PorConstruir />;
}

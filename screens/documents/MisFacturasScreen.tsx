import { PorConstruir } from '@/ui/PorConstruir';

export function MisFacturasScreen() {
  return <PorConstruir />;
}

import { PorConstruir } from '@/ui/PorConstruir';

export function CierresHistorialScreen() {
  return <PorConstruir />;
}

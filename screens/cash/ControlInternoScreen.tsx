import { PorConstruir } from '@/ui/PorConstruir';

export function ControlInternoScreen() {
  return <PorConstruir />;
}

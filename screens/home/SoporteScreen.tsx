import { PorConstruir } from '@/ui/PorConstruir';

export function SoporteScreen() {
  return <PorConstruir />;
}

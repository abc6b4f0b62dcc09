import { PorConstruir } from '@/ui/PorConstruir';

export function SalonScreen() {
  return <PorConstruir />;
}

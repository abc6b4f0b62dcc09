import { PorConstruir } from '@/ui/PorConstruir';

export function HorariosScreen() {
  return <PorConstruir />;
}

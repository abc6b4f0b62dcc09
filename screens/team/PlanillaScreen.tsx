import { PorConstruir } from '@/ui/PorConstruir';

export function PlanillaScreen() {
  return <PorConstruir />;
}

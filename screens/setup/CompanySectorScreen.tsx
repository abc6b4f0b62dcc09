import { PorConstruir } from '@/ui/PorConstruir';

export function CompanySectorScreen() {
  return <PorConstruir />;
}

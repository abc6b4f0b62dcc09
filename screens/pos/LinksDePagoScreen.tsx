import { PorConstruir } from '@/ui/PorConstruir';

export function LinksDePagoScreen() {
  return <PorConstruir />;
}

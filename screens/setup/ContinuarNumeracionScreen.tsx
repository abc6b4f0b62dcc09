import { PorConstruir } from '@/ui/PorConstruir';

export function ContinuarNumeracionScreen() {
  return <PorConstruir />;
}

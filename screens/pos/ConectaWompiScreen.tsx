import { PorConstruir } from '@/ui/PorConstruir';

export function ConectaWompiScreen() {
  return <PorConstruir />;
}

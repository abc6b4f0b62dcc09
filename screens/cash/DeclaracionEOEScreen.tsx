import { PorConstruir } from '@/ui/PorConstruir';

export function DeclaracionEOEScreen() {
  return <PorConstruir />;
}

import { PorConstruir } from '@/ui/PorConstruir';

export function LibroZScreen() {
  return <PorConstruir />;
}

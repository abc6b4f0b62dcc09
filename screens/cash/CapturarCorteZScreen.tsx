import { PorConstruir } from '@/ui/PorConstruir';

export function CapturarCorteZScreen() {
  return <PorConstruir />;
}

import { PorConstruir } from '@/ui/PorConstruir';

export function CierreDetalleScreen() {
  return <PorConstruir />;
}

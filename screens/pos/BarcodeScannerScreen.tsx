import { PorConstruir } from '@/ui/PorConstruir';

export function BarcodeScannerScreen() {
  return <PorConstruir />;
}

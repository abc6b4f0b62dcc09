import { PorConstruir } from '@/ui/PorConstruir';

export function FirmaScreen() {
  return <PorConstruir ruta="Firma" />;
}

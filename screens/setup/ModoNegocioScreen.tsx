import { PorConstruir } from '@/ui/PorConstruir';

export function ModoNegocioScreen() {
  return <PorConstruir volver="Seguir" />;
}

import { PorConstruir } from '@/ui/PorConstruir';

export function TuNumeracionScreen() {
  return <PorConstruir volver="Seguir" />;
}

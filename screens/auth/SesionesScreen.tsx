import { PorConstruir } from '@/ui/PorConstruir';

export function SesionesScreen() {
  return <PorConstruir ruta="Sesiones" />;
}

import { PorConstruir } from '@/ui/PorConstruir';

export function AvisosScreen() {
  return <PorConstruir ruta="Avisos" />;
}

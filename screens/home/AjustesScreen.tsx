import { PorConstruir } from '@/ui/PorConstruir';

export function AjustesScreen() {
  return <PorConstruir ruta="Ajustes" />;
}

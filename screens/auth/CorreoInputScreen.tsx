import { PorConstruir } from '@/ui/PorConstruir';

export function CorreoInputScreen() {
  return <PorConstruir ruta="CorreoInput" />;
}

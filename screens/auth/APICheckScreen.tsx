import { PorConstruir } from '@/ui/PorConstruir';

export function APICheckScreen() {
  return <PorConstruir ruta="APICheck" />;
}

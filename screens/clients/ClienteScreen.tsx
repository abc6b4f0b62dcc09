import { PorConstruir } from '@/ui/PorConstruir';

export function ClienteScreen() {
  return <PorConstruir ruta="Cliente" />;
}

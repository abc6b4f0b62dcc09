import { PorConstruir } from '@/ui/PorConstruir';

export function ClientInfoScreen() {
  return <PorConstruir ruta="ClientInfo" />;
}

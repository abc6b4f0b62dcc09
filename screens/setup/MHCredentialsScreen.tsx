import { PorConstruir } from '@/ui/PorConstruir';

export function MHCredentialsScreen() {
  return <PorConstruir ruta="MHCredentials" />;
}

import { PorConstruir } from '@/ui/PorConstruir';

export function WelcomeScreen() {
  return <PorConstruir ruta="Welcome" />;
}

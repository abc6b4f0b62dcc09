import { PorConstruir } from '@/ui/PorConstruir';

export function SplashScreen() {
  return <PorConstruir ruta="Splash" />;
}

import { PorConstruir } from '@/ui/PorConstruir';

export function HomeScreen() {
  return <PorConstruir ruta="Home" />;
}

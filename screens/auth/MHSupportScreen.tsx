import { PorConstruir } from '@/ui/PorConstruir';

export function MHSupportScreen() {
  return <PorConstruir ruta="MHSupport" />;
}

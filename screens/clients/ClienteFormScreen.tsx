import { PorConstruir } from '@/ui/PorConstruir';

export function ClienteFormScreen() {
  return <PorConstruir ruta="ClienteForm" />;
}

import { PorConstruir } from '@/ui/PorConstruir';

export function CuentaEnEliminacionScreen() {
  return <PorConstruir ruta="CuentaEnEliminacion" />;
}

import { PorConstruir } from '@/ui/PorConstruir';

export function EliminarCuentaScreen() {
  return <PorConstruir ruta="EliminarCuenta" />;
}

import { PorConstruir } from '@/ui/PorConstruir';

export function ClientesScreen() {
  return <PorConstruir ruta="Clientes" />;
}

import { PorConstruir } from '@/ui/PorConstruir';

export function AddItemsScreen() {
  return <PorConstruir ruta="AddItems" />;
}

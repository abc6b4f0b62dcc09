/*
 * Shows the shared `PorConstruir` view for the route "Catalogo".
 */
import { PorConstruir } from '@/ui/PorConstruir';

export function CatalogoScreen() {
  return <PorConstruir ruta="Catalogo" />;
}

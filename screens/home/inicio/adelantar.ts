import { navegacionRaiz } from '@/lib/navegacion';
import { adelantarCarga } from '@/stores/useCargaRecordada';
import { useProfileStore } from '@/stores/useProfileStore';
import { cargas } from './cargas';

/**
 * This file comes with the first screen, while the logo still shows: what that screen reads begins as
 * soon as the business is known, and it opens complete.
 */
const bajoLaMarca = () =>
  !navegacionRaiz.isReady() || navegacionRaiz.getCurrentRoute()?.name === 'Splash';

function adelantar(): boolean {
  if (!useProfileStore.getState().company) return !bajoLaMarca();
  if (bajoLaMarca())
    for (const [nombre, cargar] of Object.entries(cargas))
      adelantarCarga<unknown>(`inicio:${nombre}`, cargar);
  return true;
}

if (!adelantar()) {
  const dejarDeVer = useProfileStore.subscribe(() => {
    if (adelantar()) dejarDeVer();
  });
}

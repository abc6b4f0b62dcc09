import { localDelDinero } from '@/lib/fiscal/emisor/localDelDinero';
import { useLocationStore } from './useLocationStore';
import { useProfileStore } from './useProfileStore';

/** The place that this person's sales, cash and closes belong to; `explicito` when one was named. */
export function lugarDeTrabajo(explicito?: string | null): string | null {
  const { selectedLocationId, locations } = useLocationStore.getState();
  return localDelDinero({
    explicito,
    asignados: useProfileStore.getState().companyUserRecord?.assigned_locations,
    seleccionado: selectedLocationId,
    activos: locations,
  });
}

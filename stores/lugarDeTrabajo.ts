import { localDelDinero } from '@/lib/fiscal/emisor/localDelDinero';
import { useProfileStore } from './useProfileStore';

/** The place that this person's sales, cash and closes belong to; `explicito` when one was named. */
export function lugarDeTrabajo(explicito?: string | null): string | null {
  const { companyUserRecord, selectedLocationId, locations } = useProfileStore.getState();
  return localDelDinero({
    explicito,
    asignados: companyUserRecord?.assigned_locations,
    seleccionado: selectedLocationId,
    activos: locations,
  });
}

/*
 * Both hooks read the staff store. The first loads today's active entries and hands the same
 * reload to the change and return-to-front hooks; the rows come from the store, the load giving
 * only its state.
 */
import { useMemo } from 'react';
import { useAlVolverAlFrente } from '@/lib/hooks/useAlVolverAlFrente';
import { useCambios } from '@/lib/hooks/useCambios';
import { useCarga } from '@/lib/hooks/useCarga';
import { exigir, useStaffStore } from '@/stores/useStaffStore';

export type EquipoEnVivo = ReturnType<typeof useEquipo>;

/** Who is on today's shift, live; `miembros` is null until that is known. */
export function useEquipo(empresaId: string, hoy: string) {
  const { datos, error, recargar } = useCarga(
    () => exigir(useStaffStore.getState().loadAllActiveEntries(empresaId)),
    [empresaId, hoy],
  );
  useCambios(['time_entries', 'company_users'], empresaId, recargar);
  useAlVolverAlFrente(recargar);
  const miembros = useStaffStore((s) => s.activeEmployees);
  // A failed load gives null even if the store still holds earlier rows, so an old shift isn't
  // taken for the current one.
  return { miembros: datos && !error ? miembros : null, error, recargar };
}

/** The active members' names by user id. */
export function useNombres(): Record<string, string> {
  const miembros = useStaffStore((s) => s.employees);
  return useMemo(
    () =>
      Object.fromEntries(
        miembros.flatMap(({ user_id, full_name }) => (user_id ? [[user_id, full_name]] : [])),
      ),
    [miembros],
  );
}

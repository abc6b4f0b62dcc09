/*
 * Loads the cashier's figures when the member may cut and the shift is known, and loads them again
 * when the open entry or the day changes.
 */
import { useCarga } from '@/lib/hooks/useCarga';
import { useHoy } from '@/lib/hooks/useHoy';
import { useProfileStore } from '@/stores/useProfileStore';
import { useStaffStore } from '@/stores/useStaffStore';
import { leerMiCaja } from './servidor';

/** What the member has sold since the last cut. Nothing is read before the shift is known. */
export function useMiCaja(empresaId: string, userId: string, turnoLeido: boolean) {
  const puedeCortar = useProfileStore((s) => !!s.companyUserRecord?.can_manage_corte);
  const turno = useStaffStore((s) => s.timeEntries.find(({ clock_out }) => !clock_out)?.id);
  const hoy = useHoy();
  const leer = () => leerMiCaja(empresaId, userId);
  const toca = puedeCortar && turnoLeido;
  // `leer` is also handed out bare, so the cut sheet can get fresh figures to compare while those
  // on screen stay as they are.
  const carga = useCarga(async () => (toca ? leer() : null), [empresaId, userId, turno, hoy, toca]);
  return { ...carga, puedeCortar, enTurno: !!turno, leer };
}

export type MiCajaLeida = ReturnType<typeof useMiCaja>;

import { inicioDelTurno } from '@/lib/caja/corteDeTurno';
import { useCarga } from '@/lib/hooks/useCarga';
import { useProfileStore } from '@/stores/useProfileStore';
import { useStaffStore } from '@/stores/useStaffStore';
import { leerMiCaja } from './servidor';

/** What the member has sold since the last cut. Nothing is read before the shift is known. */
export function useMiCaja(empresaId: string, userId: string, turnoLeido: boolean) {
  const puedeCortar = useProfileStore((s) => !!s.companyUserRecord?.can_manage_corte);
  const inicio = useStaffStore((s) => inicioDelTurno(s.timeEntries, new Date()));
  const leer = () => leerMiCaja(empresaId, userId, inicio);
  const toca = puedeCortar && turnoLeido;
  const carga = useCarga(async () => (toca ? leer() : null), [empresaId, userId, inicio, toca]);
  return { ...carga, puedeCortar, leer };
}

export type MiCajaLeida = ReturnType<typeof useMiCaja>;

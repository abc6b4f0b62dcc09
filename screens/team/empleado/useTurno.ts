import { useState } from 'react';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { useProfileStore } from '@/stores/useProfileStore';
import { type Descanso, exigir, useStaffStore } from '@/stores/useStaffStore';

const decir = (titulo: string) => ({ alFallar: (mensaje: string) => showAlert(titulo, mensaje) });

/** The member's running shift, and the ways to start, pause and end it. */
export function useTurno(empresaId: string, userId: string) {
  const abierto = useStaffStore((s) => s.timeEntries.find(({ clock_out }) => !clock_out));
  const lugar = useProfileStore((s) => s.companyUserRecord?.assigned_locations[0]);
  const [pausa, setPausa] = useState<{ turno: string; descanso: Descanso } | null>(null);
  const descanso = pausa && pausa.turno === abierto?.id ? pausa.descanso : null;
  const { clockIn, clockOut, startBreak, endBreak } = useStaffStore.getState();

  const entrar = useAccion(
    () => exigir(clockIn(empresaId, userId, lugar)),
    decir('No se inició tu turno'),
  );
  const salir = useAccion(
    (id: string) => exigir(clockOut(id, empresaId)),
    decir('No se terminó tu turno'),
  );
  const descansar = useAccion(async (elegido: Descanso) => {
    if (!abierto) return;
    const vuelve = elegido === descanso;
    await exigir(vuelve ? endBreak(abierto.id) : startBreak(abierto.id, elegido));
    setPausa(vuelve ? null : { turno: abierto.id, descanso: elegido });
  }, decir('No se anotó tu descanso'));

  const marcar = () => {
    if (!abierto) return entrar.hacer();
    showAlert('Terminar turno', '¿Confirmas que terminas tu turno?', [
      { text: 'Cancelar', style: 'cancel' },
      { text: 'Terminar', style: 'destructive', onPress: () => salir.hacer(abierto.id) },
    ]);
  };
  return {
    abierto,
    descanso,
    marcar,
    marcando: entrar.ocupado || salir.ocupado,
    descansar: descansar.hacer,
  };
}

export type Turno = ReturnType<typeof useTurno>;

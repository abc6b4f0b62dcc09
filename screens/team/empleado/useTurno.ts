/*
 * Decides what the clock button does and carries it out through the staff store. With no open
 * shift it looks for a forgotten one before clocking in; with one open it asks for confirmation,
 * or for the real hour if the end is overdue. A shift put in `sinSalida` makes the parent open the
 * sheet that calls `anotarSalida`.
 */
import { useState } from 'react';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { faltaSuSalida } from '@/lib/planilla/turnoEnCurso';
import { useProfileStore } from '@/stores/useProfileStore';
import { type Descanso, exigir, useStaffStore } from '@/stores/useStaffStore';
import { leerTurnoOlvidado } from './servidor';

/** One that somebody forgot to end. */
export interface TurnoSinSalida {
  id: string;
  clock_in: string;
  /** Its end is asked for on the way to a new shift. */
  luegoEntra: boolean;
}

const decir = (titulo: string) => ({ alFallar: (mensaje: string) => showAlert(titulo, mensaje) });

/** The member's running shift, and the ways to start, pause and end it. */
export function useTurno(empresaId: string, userId: string) {
  const abierto = useStaffStore((s) => s.timeEntries.find(({ clock_out }) => !clock_out));
  const lugar = useProfileStore((s) => s.companyUserRecord?.assigned_locations[0]);
  const [pausa, setPausa] = useState<{ turno: string; descanso: Descanso } | null>(null);
  // The pause is tied to the id of its shift, so a break left on when a shift ended does not show
  // up on the next one.
  const descanso = pausa && pausa.turno === abierto?.id ? pausa.descanso : null;
  const { clockIn, clockOut, startBreak, endBreak } = useStaffStore.getState();

  const [sinSalida, setSinSalida] = useState<TurnoSinSalida | null>(null);

  const entrar = useAccion(async () => {
    const olvidado = await leerTurnoOlvidado(empresaId, userId);
    // The clock-in is put off here, and `luegoEntra` remembers that it is still owed.
    if (olvidado) setSinSalida({ ...olvidado, luegoEntra: true });
    else await exigir(clockIn(empresaId, userId, lugar));
  }, decir('No se inició tu turno'));
  const salir = useAccion(
    (id: string) => exigir(clockOut(id, empresaId)),
    decir('No se terminó tu turno'),
  );
  const descansar = useAccion(async (elegido: Descanso) => {
    if (!abierto) return;
    // Choosing the break that is already on ends it; choosing another one starts that instead.
    const vuelve = elegido === descanso;
    await exigir(vuelve ? endBreak(abierto.id) : startBreak(abierto.id, elegido));
    setPausa(vuelve ? null : { turno: abierto.id, descanso: elegido });
  }, decir('No se anotó tu descanso'));

  const marcar = () => {
    if (!abierto) return entrar.hacer();
    // A shift that has run on too long would get a false end if it were closed now, so the hour is
    // asked for.
    if (faltaSuSalida(abierto, new Date())) return setSinSalida({ ...abierto, luegoEntra: false });
    showAlert('Terminar turno', '¿Confirmas que terminas tu turno?', [
      { text: 'Cancelar', style: 'cancel' },
      { text: 'Terminar', style: 'destructive', onPress: () => salir.hacer(abierto.id) },
    ]);
  };
  const anotarSalida = async ({ id, luegoEntra }: TurnoSinSalida, salida: Date) => {
    // The old shift has to be ended first: it is the one that held back the new clock-in. An error
    // thrown here skips the second step and reaches the sheet, which shows it.
    await exigir(clockOut(id, empresaId, undefined, undefined, salida));
    if (luegoEntra) await exigir(clockIn(empresaId, userId, lugar));
  };
  return {
    abierto,
    sinSalida,
    anotarSalida,
    olvidarSalida: () => setSinSalida(null),
    descanso,
    marcar,
    marcando: entrar.ocupado || salir.ocupado,
    descansar: descansar.hacer,
  };
}

export type Turno = ReturnType<typeof useTurno>;

/*
 * Lists the rest of the team with a clock for each person. Somebody at work gets the hour they
 * came in and the time since then; somebody who is not gets the current hour and today's schedule.
 * Both lists come from the staff store, which the parent fills.
 */
import { StyleSheet } from 'react-native';
import { tiempoEnTurno } from '@/lib/planilla/turnoEnCurso';
import { DIAS } from '@/lib/utils/fechas/diasDeLaSemana';
import { mesCorto } from '@/lib/utils/fechas/fechaEnPalabras';
import { useStaffStore } from '@/stores/useStaffStore';
import { Bajada, Fila, Lista, RelojAnalogico, Sobre, useAhora } from '@/ui';
import { app } from '@/ui/tokens';
import { marcaDelTurno, sinSegundos } from '../enPalabras';

/** Who else is at work, and who is expected today. */
export function MiEquipo({ userId }: { userId: string }) {
  // Ticks every 15 seconds, which moves the elapsed times and, after midnight, the weekday that
  // the schedules are looked up by.
  const ahora = useAhora(15_000);
  const horarios = useStaffStore((s) => s.schedules);
  // Filtered outside the selector: inside it, the new array would count as a change at each store
  // update.
  const otros = useStaffStore((s) => s.activeEmployees).filter(
    ({ companyUser }) => companyUser.user_id !== userId,
  );
  // Weekdays count from 0 for Sunday, as in `getDay`. On a Monday it looks for day 1, and
  // "08:00:00" to "17:00:00" reads "Turno: 08:00 – 17:00".
  const previsto = (quien: string | null) => {
    const horario = horarios.find((h) => h.user_id === quien && h.day_of_week === ahora.getDay());
    return horario
      ? `Turno: ${sinSegundos(horario.start_time)} – ${sinSegundos(horario.end_time)}`
      : 'Día libre';
  };
  return (
    <>
      <Sobre
        style={e.titulo}
      >{`Tu equipo hoy · ${DIAS[ahora.getDay()]}, ${ahora.getDate()} ${mesCorto(ahora.getMonth())}`}</Sobre>
      {otros.length === 0 && <Bajada>Eres la única persona registrada en el equipo.</Bajada>}
      <Lista sangria={58}>
        {otros.map(({ companyUser: { id, user_id, full_name }, activeEntry: turno }) => (
          <Fila
            key={id}
            izquierda={
              <RelojAnalogico
                tamano={44}
                hora={turno ? new Date(turno.clock_in) : ahora}
                color={turno ? app.menta : app.texto3}
              />
            }
            titulo={full_name}
            detalle={
              turno ? `En turno hace ${tiempoEnTurno(turno.clock_in, ahora)}` : previsto(user_id)
            }
            estado={marcaDelTurno(!!turno)}
          />
        ))}
      </Lista>
    </>
  );
}

const e = StyleSheet.create({ titulo: { marginTop: 26, marginBottom: 10 } });

/*
 * Draws one member's row in the weekly schedule. It filters that member's shifts out of the staff
 * store and derives from them the hours of the week, the legal warnings and a cell for each
 * weekday. Tapping the name opens the warnings, if there are some. Tapping a cell asks whether to
 * delete its shift or, on a free day, passes the member and the weekday to `alAgregar`. Without
 * `alAgregar` the cells are disabled, yet the warnings can still be opened.
 */
import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useShallow } from 'zustand/react/shallow';
import { showAlert } from '@/lib/device/showAlert';
import { DIAS_CORTOS } from '@/lib/utils/fechas/diasDeLaSemana';
import { type Companero, type Horario, useStaffStore } from '@/stores/useStaffStore';
import { Av, Icono } from '@/ui';
import { app, letra } from '@/ui/tokens';
import { casilla } from '../casilla';
import { sinSegundos } from '../enPalabras';
import { avisoEscrito, COLUMNAS, horasEscritas } from './reglas/semana';
import { horasDeLaSemana, revisarSemana, revisarTurno, type Turno } from './reglas/turnos';

interface Props {
  miembro: Companero;
  /** Today's weekday; null in another week. */
  hoy: number | null;
  /** Left out for somebody who only looks. */
  alAgregar?: (userId: string | null, dia: number) => void;
}

/**
 * Adapts a stored row to the shape the rules in `turnos` take, so that a cell and the weekly total
 * are worked out from the same times.
 */
const turnoDe = (horario: Horario): Turno => ({
  inicio: sinSegundos(horario.start_time),
  fin: sinSegundos(horario.end_time),
  diaSemana: horario.day_of_week,
});

/**
 * Only a failure is told here. After a success the row redraws through its subscription to
 * `schedules`, not through this function.
 */
async function quitar(id: string) {
  const { error } = await useStaffStore.getState().deleteSchedule(id);
  if (error) showAlert('No se eliminó el turno', error);
}

/**
 * Nothing is deleted until the destructive button is pressed; `quitar` then shows its own alert if
 * the store returns an error.
 */
const preguntarSiQuita = (id: string) =>
  showAlert('Eliminar turno', '¿Eliminar este turno del horario semanal?', [
    { text: 'Cancelar', style: 'cancel' },
    { text: 'Eliminar', style: 'destructive', onPress: () => quitar(id) },
  ]);

function Casilla({
  dia,
  horario,
  esHoy,
  alAgregar,
}: {
  dia: number;
  /**
   * Undefined on a free day, which also makes `turno` and `revision` undefined and turns the tap
   * into an addition.
   */
  horario?: Horario;
  esHoy: boolean;
  /**
   * When absent, the cell is disabled and its accessibility label drops the hint about tapping.
   */
  alAgregar?: () => void;
}) {
  const turno = horario && turnoDe(horario);
  // The date is null because a weekly shift belongs to a weekday and not to a calendar day, so no
  // holiday surcharge is ever reported in a cell.
  const revision = turno && revisarTurno(turno, null);
  // A shift from 22:00 to 06:00 is read out as "22:00 a 06:00, 8h".
  const [estado, gesto] = revision
    ? [`${turno.inicio} a ${turno.fin}, ${horasEscritas(revision.horas)}`, 'Tocar para quitar']
    : ['libre', 'Tocar para agregar un turno'];
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${DIAS_CORTOS[dia]}: ${estado}${alAgregar ? `. ${gesto}` : ''}`}
      disabled={!alAgregar}
      onPress={horario ? () => preguntarSiQuita(horario.id) : alAgregar}
      style={[casilla.caja, horario && casilla.conTurno, esHoy && casilla.hoy]}
    >
      <Text style={[casilla.hora, !turno && casilla.libre]}>
        {turno ? `${turno.inicio}\n${turno.fin}` : '—'}
      </Text>
      {revision && revision.horasNocturnas + revision.horasExtra > 0 && (
        <View style={e.marcas}>
          {revision.horasNocturnas > 0 && <Icono nombre="luna" tamano={11} color={app.azul} />}
          {revision.horasExtra > 0 && (
            <Text style={e.extra}>{`+${horasEscritas(revision.horasExtra)}`}</Text>
          )}
        </View>
      )}
    </Pressable>
  );
}

/** One member's name, weekly hours and seven cells. */
export const SemanaDeAlguien = memo(function SemanaDeAlguien({ miembro, hoy, alAgregar }: Props) {
  // `memo` skips a parent's render only while the three props stay the same, so a parent that
  // builds a new `alAgregar` each time undoes it.
  const { user_id, full_name } = miembro;
  // `filter` builds a new array on every run. `useShallow` compares the elements instead, so a
  // change to somebody else's shifts does not redraw this row.
  const horarios = useStaffStore(
    useShallow((s) => s.schedules.filter((horario) => horario.user_id === user_id)),
  );
  const turnos = horarios.map(turnoDe);
  const horas = horasDeLaSemana(turnos);
  const avisos = revisarSemana(turnos);
  // Governs the whole header: without warnings the name cannot be pressed, has no button role and
  // shows neither the icon nor the red hours.
  const conAvisos = avisos.length > 0;
  const explicar = () =>
    showAlert(
      `Horario de ${full_name}`,
      avisos.map((aviso) => `${avisoEscrito(aviso)}\n${aviso.cita}`).join('\n\n'),
    );
  return (
    <View testID={`semana-${full_name}`}>
      <Pressable
        accessibilityRole={conAvisos ? 'button' : undefined}
        accessibilityLabel={conAvisos ? `El horario de ${full_name} tiene avisos` : undefined}
        disabled={!conAvisos}
        onPress={explicar}
        style={e.nombre}
      >
        <Av nombre={full_name} tamano="p" />
        <Text numberOfLines={1} style={[letra.filaTitulo, e.llena]}>
          {full_name}
        </Text>
        {conAvisos && <Icono nombre="alerta" tamano={16} color={app.rojo} />}
        <Text style={[letra.chico, conAvisos && e.rojo]}>
          {horas > 0 ? `${horasEscritas(horas)}/sem` : '—'}
        </Text>
      </Pressable>
      <View style={casilla.fila}>
        {COLUMNAS.map((dia) => (
          <Casilla
            key={dia}
            dia={dia}
            horario={horarios.find(({ day_of_week }) => day_of_week === dia)}
            esHoy={dia === hoy}
            alAgregar={alAgregar && (() => alAgregar(user_id, dia))}
          />
        ))}
      </View>
    </View>
  );
});

const e = StyleSheet.create({
  nombre: { flexDirection: 'row', alignItems: 'center', gap: 10, marginTop: 18, marginBottom: 8 },
  llena: { flex: 1 },
  rojo: { color: app.rojo },
  marcas: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    alignItems: 'center',
    columnGap: 2,
  },
  extra: { ...letra.etiqueta, fontSize: 10, lineHeight: 12, color: app.ambar },
});

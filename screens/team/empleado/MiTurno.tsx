/*
 * Draws the time clock of the member, with the state of the shift, the breaks, the week's schedule
 * and the finished entries of today. What can be pressed goes through the `turno` object of
 * `useTurno`, while the entries and schedules are read from the staff store. A clock-in or
 * clock-out therefore comes back through the store and redraws the button, the figures and the
 * lists together.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { horasYMinutos, minutosEntre, tiempoEnTurno } from '@/lib/planilla/turnoEnCurso';
import { DIAS_CORTOS } from '@/lib/utils/fechas/diasDeLaSemana';
import { useStaffStore } from '@/stores/useStaffStore';
import {
  Bajada,
  Boton,
  Chip,
  Chips,
  Fila,
  Grupo,
  RelojAnalogico,
  RelojDigital,
  Sec,
  Stats,
  useAhora,
} from '@/ui';
import { doceHoras } from '@/ui/relojes/doceHoras';
import { app } from '@/ui/tokens';
import { casilla } from '../casilla';
import { diaDelAparato, horaDelAparato, sinSegundos } from '../enPalabras';
import type { Turno } from './useTurno';

/**
 * `clave` is what gets recorded and what marks the active chip. The minutes are part of the label:
 * nothing here counts them down or ends a break.
 */
const DESCANSOS = [
  { clave: 'descanso', etiqueta: 'Descanso · 15 min', icono: 'taza' },
  { clave: 'almuerzo', etiqueta: 'Almuerzo · 30 min', icono: 'cubiertos' },
  { clave: 'salida_breve', etiqueta: 'Salida breve', icono: 'salidaBreve' },
] as const;

/** The only piece that is drawn every second. */
function Reloj({ turno: { abierto, marcar, marcando } }: { turno: Turno }) {
  // The ticking hook lives in this component so that a new second redraws the clock and its
  // button, not the lists around them.
  const ahora = useAhora();
  return (
    <View style={e.reloj}>
      <RelojAnalogico
        hora={ahora}
        tamano={200}
        segundero
        color={abierto ? app.menta : app.texto2}
        accessibilityLabel={`Son las ${doceHoras(ahora).reloj}`}
      />
      <RelojDigital style={e.digital} />
      <Bajada>{diaDelAparato(ahora)}</Bajada>
      <Boton
        variante={abierto ? 'peligro' : 'verde'}
        cifra={abierto && tiempoEnTurno(abierto.clock_in, ahora)}
        cargando={marcando}
        onPress={marcar}
        style={e.bloque}
      >
        {abierto ? 'Terminar turno' : 'Iniciar turno'}
      </Boton>
    </View>
  );
}

function MiSemana() {
  const horarios = useStaffStore((s) => s.mySchedules);
  // One tick a minute is enough to move the highlighted day after midnight.
  const hoy = useAhora(60_000).getDay();
  return (
    <View style={casilla.fila}>
      {DIAS_CORTOS.map((nombre, dia) => {
        // The position in the row doubles as the weekday number, so `DIAS_CORTOS` has to begin
        // with Sunday: index 0 is matched with day 0 of the schedules and of `getDay`.
        const horario = horarios.find(({ day_of_week }) => day_of_week === dia);
        return (
          <View
            key={nombre}
            style={[casilla.caja, horario && casilla.conTurno, dia === hoy && casilla.hoy]}
          >
            <Text style={[casilla.dia, dia === hoy && casilla.diaDeHoy]}>{nombre}</Text>
            <Text style={[casilla.hora, !horario && casilla.libre]}>
              {horario
                ? `${sinSegundos(horario.start_time)}\n${sinSegundos(horario.end_time)}`
                : 'Libre'}
            </Text>
          </View>
        );
      })}
    </View>
  );
}

/**
 * `caja` arrives as a finished element, or as false for a member who may not cut, which React
 * draws as nothing.
 */
export function MiTurno({ turno, caja }: { turno: Turno; caja: ReactNode }) {
  const { abierto, descanso, descansar } = turno;
  const entradas = useStaffStore((s) => s.timeEntries);
  // Drops the entry that is still running. `flatMap` rather than `filter` also tells the type
  // checker that `clock_out` is not null in what remains. With three entries of which one is open,
  // "Entradas hoy" says 3 and the list below has two rows.
  const terminadas = entradas.flatMap(({ id, clock_in, clock_out }) =>
    clock_out ? [{ id, clock_in, clock_out }] : [],
  );
  // A break goes before the open shift when the state is chosen, since a member on a break has
  // both. The chips appear with an open shift alone, because a break is recorded on its entry.
  return (
    <>
      <Reloj turno={turno} />
      <Stats
        style={e.bloque}
        datos={[
          { etiqueta: 'Entrada', valor: abierto ? horaDelAparato(abierto.clock_in) : '--:--' },
          { etiqueta: 'Estado', valor: descanso ? 'Descanso' : abierto ? 'Activo' : 'Fuera' },
          { etiqueta: 'Entradas hoy', valor: String(entradas.length) },
        ]}
      />
      {abierto && (
        <>
          <Sec titulo="Descansos" />
          <Chips libre>
            {DESCANSOS.map(({ clave, etiqueta, icono }) => (
              <Chip
                key={clave}
                icono={icono}
                activo={clave === descanso}
                onPress={() => descansar(clave)}
              >
                {etiqueta}
              </Chip>
            ))}
          </Chips>
        </>
      )}
      {caja}
      <Sec titulo="Mi semana" />
      <MiSemana />
      {terminadas.length > 0 && (
        <>
          <Sec titulo="Entradas de hoy" />
          <Grupo>
            {terminadas.map(({ id, clock_in, clock_out }) => (
              <Fila
                key={id}
                icono="reloj"
                color="azul"
                titulo={`${horaDelAparato(clock_in)} → ${horaDelAparato(clock_out)}`}
                tituloLibre
                valor={horasYMinutos(minutosEntre(clock_in, clock_out))}
              />
            ))}
          </Grupo>
        </>
      )}
    </>
  );
}

const e = StyleSheet.create({
  reloj: { alignItems: 'center', marginTop: 24 },
  digital: { marginTop: 12 },
  bloque: { marginTop: 24 },
});

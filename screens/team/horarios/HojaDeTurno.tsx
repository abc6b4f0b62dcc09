/*
 * Collects a person, some weekdays and two hours, and saves the same shift once for each chosen
 * day. The fields keep the text as it was typed; it is checked for legibility on the way and put
 * into one form just before saving. The summary previews the hours and the labour warnings from
 * the same values, but has no say in whether the shift can be saved. When the last day is in, the
 * schedules are loaded again and the sheet closes.
 */
import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { DIAS_CORTOS } from '@/lib/utils/fechas/diasDeLaSemana';
import { primerasPalabras } from '@/lib/utils/texto/primerasPalabras';
import { exigir, useStaffStore } from '@/stores/useStaffStore';
import { Ayuda, Carta, Chip, Chips, Columna, Dos, Hoja, Sec } from '@/ui';
import { letra } from '@/ui/tokens';
import { CampoDeHora } from '../CampoDeHora';
import { CancelarO } from '../CancelarO';
import { sinSegundos } from '../enPalabras';
import { avisoEscrito, horasEscritas } from './reglas/semana';
import { HORA_ILEGIBLE, minutosDelReloj, revisarTurno } from './reglas/turnos';

export interface TurnoNuevo {
  /**
   * Null when nobody has been chosen yet; saving then stops with an alert.
   */
  userId: string | null;
  dias: number[];
}

const HORAS = [
  { campo: 'inicio', etiqueta: 'Entrada', usual: '08:00' },
  { campo: 'fin', etiqueta: 'Salida', usual: '17:00' },
] as const;
/**
 * The cast widens the literal types, so that the state that starts from these values can hold
 * whatever is typed.
 */
const USUALES = { inicio: HORAS[0].usual as string, fin: HORAS[1].usual as string };

/**
 * An empty hour counts as legible because saving replaces it with the usual one.
 */
const seLee = (hora: string) => !hora || minutosDelReloj(hora) !== null;
/**
 * Pads a single-digit hour and drops the seconds: " 8:00 " is trimmed, gets its zero and becomes
 * "08:00". In "17:00" the second character is a digit and not a colon, so nothing is added.
 */
const paraGuardar = (hora: string) => sinSegundos(hora.trim().replace(/^\d:/, '0$&'));

function Resumen({ inicio, fin, dias }: typeof USUALES & { dias: number[] }) {
  // The check takes one weekday, so the first one chosen is used, or Monday (1) while there is
  // none. Days are kept in the order of the taps, not of the week.
  const { horas, avisos } = revisarTurno({ inicio, fin, diaSemana: dias[0] ?? 1 }, null);
  // The weekly sum appears from two days on: a shift of 8 hours on 3 days adds up to 24. With a
  // single day it would repeat the first figure.
  const porSemana =
    dias.length > 1 ? ` × ${dias.length} días = ${horasEscritas(horas * dias.length)}/sem` : '';
  return (
    <Carta style={e.resumen}>
      <Text style={letra.monto}>{`${horasEscritas(horas)} por turno${porSemana}`}</Text>
      {avisos.map((aviso) => (
        <Ayuda
          key={aviso.texto}
          tono={aviso.severidad === 'ilegal' ? 'mal' : 'aviso'}
          style={e.aviso}
        >
          {avisoEscrito(aviso)}
        </Ayuda>
      ))}
    </Carta>
  );
}

/** Adds one shift on several weekdays. Warnings never stop it. */
export function HojaDeTurno({
  empresaId,
  inicial,
  alCerrar,
}: {
  empresaId: string;
  inicial: TurnoNuevo;
  alCerrar: () => void;
}) {
  const equipo = useStaffStore((s) => s.employees);
  // `inicial` gives the starting values when the sheet mounts. Later changes to it are not picked
  // up, so what the user has chosen is not overwritten.
  const [userId, setUserId] = useState(inicial.userId);
  const [dias, setDias] = useState(inicial.dias);
  const [horas, setHoras] = useState(USUALES);
  // Keeps the fields free of errors until the first attempt to save, as an hour is illegible while
  // it is half typed.
  const [intentado, setIntentado] = useState(false);
  const legibles = seLee(horas.inicio) && seLee(horas.fin);

  const guardar = useAccion(
    async (user_id: string) => {
      const { saveSchedule, loadSchedules } = useStaffStore.getState();
      const start_time = paraGuardar(horas.inicio || USUALES.inicio);
      const end_time = paraGuardar(horas.fin || USUALES.fin);
      // A schedule row holds one weekday, so the days are saved one after another, each awaited
      // before the next.
      for (const day_of_week of dias)
        await exigir(
          saveSchedule({
            company_id: empresaId,
            user_id,
            day_of_week,
            start_time,
            end_time,
            is_active: true,
          }),
        );
      // Placed after the loop so that the list is read once, with the new days in it.
      await loadSchedules(empresaId);
    },
    { alTerminar: alCerrar, alFallar: (mensaje) => showAlert('Error al guardar', mensaje) },
  );
  // Lacking a person or a day brings up an alert. An illegible hour does not: setting `intentado`
  // first makes its own field show the error, and nothing is saved.
  const pedir = () => {
    setIntentado(true);
    if (!userId || dias.length === 0)
      showAlert('Campos requeridos', 'Selecciona un empleado y al menos un día.');
    else if (legibles) guardar.hacer(userId);
  };

  // The summary needs both hours filled in. It gives way once a save has been tried with an
  // illegible hour, since the field then explains the problem. Closing is ignored while the days
  // are being saved.
  return (
    <Hoja
      visible
      conCampos
      alCerrar={() => guardar.ocupado || alCerrar()}
      titulo="Nuevo turno"
      icono="reloj"
      color="azul"
    >
      <Sec titulo="Quién" chica />
      <Chips libre>
        {equipo.map(({ id, user_id, full_name }) => (
          <Chip
            key={id}
            activo={!!user_id && user_id === userId}
            onPress={() => setUserId(user_id)}
          >
            {primerasPalabras(full_name, 2)}
          </Chip>
        ))}
      </Chips>
      {!userId && equipo.some(({ user_id }) => !user_id) && (
        <Ayuda>Para darle horario a alguien, primero tiene que entrar una vez a la app.</Ayuda>
      )}
      <Sec titulo="Días de la semana" chica />
      <Chips libre>
        {DIAS_CORTOS.map((nombre, dia) => (
          <Chip
            key={nombre}
            activo={dias.includes(dia)}
            onPress={() =>
              setDias(dias.includes(dia) ? dias.filter((otro) => otro !== dia) : [...dias, dia])
            }
          >
            {nombre}
          </Chip>
        ))}
      </Chips>
      <Dos style={e.horas}>
        {HORAS.map(({ campo, etiqueta, usual }) => (
          <Columna key={campo}>
            <CampoDeHora
              etiqueta={etiqueta}
              ejemplo={usual}
              hora={horas[campo]}
              alCambiar={(texto) => setHoras((antes) => ({ ...antes, [campo]: texto }))}
              error={intentado && !seLee(horas[campo]) && HORA_ILEGIBLE}
            />
          </Columna>
        ))}
      </Dos>
      {!!horas.inicio && !!horas.fin && (legibles || !intentado) && (
        <Resumen {...horas} dias={dias} />
      )}
      <CancelarO accion="Guardar" ocupado={guardar.ocupado} alHacer={pedir} alCancelar={alCerrar} />
    </Hoja>
  );
}

const e = StyleSheet.create({
  horas: { marginTop: 20 },
  resumen: { marginTop: 14 },
  aviso: { marginHorizontal: 0 },
});

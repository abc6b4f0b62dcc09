/*
 * Asks for the clock-out hour of a shift that was left open and turns it into a full date. The
 * typed text is read again at each render by `salidaEscrita`, which gives either an end or an
 * objection. A valid end goes to `alSaber`, and the sheet closes once that has succeeded.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { horasYMinutos, minutosEntre } from '@/lib/planilla/turnoEnCurso';
import { Ayuda, Bajada, Hoja } from '@/ui';
import { CampoDeHora } from '../CampoDeHora';
import { CancelarO } from '../CancelarO';
import { diaDelAparato, horaDelAparato } from '../enPalabras';
import { salidaEscrita } from './salidaEscrita';
import type { TurnoSinSalida } from './useTurno';

interface Props {
  turno: TurnoSinSalida;
  /** Ends it, and begins the new one that it stood in the way of. */
  alSaber: (turno: TurnoSinSalida, salida: Date) => Promise<unknown>;
  alCerrar: () => void;
}

/** Asks when somebody left who forgot to clock out. */
export function HojaDeSalida({ turno, alSaber, alCerrar }: Props) {
  const [hora, setHora] = useState('');
  // The objection is kept apart from the reading so that it shows after a press and not while the
  // hour is half typed. Typing clears it.
  const [reparo, setReparo] = useState<string | null>(null);
  const guardar = useAccion((salida: Date) => alSaber(turno, salida), {
    alTerminar: alCerrar,
    alFallar: (mensaje) => showAlert('No se anotó tu salida', mensaje),
  });
  // The date is worked out from the clock-in: with an entry at 22:00 and "06:00" typed, the end
  // falls on the next day, eight hours later. An hour that is still to come is refused, hence the
  // current time.
  const leida = salidaEscrita(turno.clock_in, hora, new Date());
  const pedir = () => {
    if ('reparo' in leida) setReparo(leida.reparo);
    else guardar.hacer(leida.salida);
  };
  const entrada = new Date(turno.clock_in);
  return (
    <Hoja
      visible
      conCampos
      alCerrar={() => guardar.ocupado || alCerrar()}
      titulo="¿A qué hora saliste?"
      icono="reloj"
      color="azul"
    >
      <Bajada style={e.texto}>
        {`Tu turno sigue abierto: entraste el ${diaDelAparato(entrada).toLowerCase()}, a las ${horaDelAparato(entrada)}`}
      </Bajada>
      <CampoDeHora
        etiqueta="Salida"
        ejemplo="17:00"
        hora={hora}
        alCambiar={(texto) => {
          setHora(texto);
          setReparo(null);
        }}
        error={reparo}
      />
      {'salida' in leida && (
        <Ayuda>{`Tu turno duró ${horasYMinutos(minutosEntre(turno.clock_in, leida.salida))}.`}</Ayuda>
      )}
      <CancelarO
        accion={turno.luegoEntra ? 'Guardar e iniciar' : 'Terminar turno'}
        ocupado={guardar.ocupado}
        alHacer={pedir}
        alCancelar={alCerrar}
      />
    </Hoja>
  );
}

const e = StyleSheet.create({ texto: { marginBottom: 14 } });

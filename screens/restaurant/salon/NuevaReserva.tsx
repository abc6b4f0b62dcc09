/*
 * Form that books a table for today. The hour, minute and half chosen on chips are joined into a
 * 24-hour start on each render, and the end is worked out from it, so the preview, the note and
 * the saved row use the same two times. The name is the only field checked here before sending.
 * The number of people belongs to the parent, while the rest of the state goes away with the form.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { uuid } from '@/lib/device/azar';
import { useAccion } from '@/lib/hooks/useAccion';
import { Campo, Chico } from '@/ui';
import { letra } from '@/ui/tokens';
import { CampoDeGente, ChipResaltado, Formulario, Rotulado } from '../piezas';
import { cuantaGente } from '../reglas/formularios';
import type { MesaDelPlano } from '../reglas/plano';
import {
  diaDelTelefono,
  dosCifras,
  finDeLaReserva,
  horaEnReloj12,
  horaEnReloj24,
  MINUTOS_DE_ESTANCIA,
} from '../reglas/reservas';
import { reservar } from '../servidor';

interface PropsDeOpciones<V> {
  valores: V[];
  elegido: V;
  alElegir: (valor: V) => void;
  /**
   * Without it the value is shown through String.
   */
  texto?: (valor: V) => string;
}

/**
 * A row of chips with one choice. The text is also the React key, so two values of a row must not
 * read the same. The chosen one is found by strict equality.
 */
function Opciones<V>({ valores, elegido, alElegir, texto = String }: PropsDeOpciones<V>) {
  return (
    <View style={e.opciones}>
      {valores.map((valor) => (
        <ChipResaltado
          key={texto(valor)}
          activo={valor === elegido}
          onPress={() => alElegir(valor)}
          style={e.opcion}
        >
          {texto(valor)}
        </ChipResaltado>
      ))}
    </View>
  );
}

interface Props {
  empresaId: string;
  mesa: MesaDelPlano;
  /** Outlives the form: the next reservation starts from it. */
  vienen: string;
  /**
   * The parent must store the new text, or the field would keep showing the old one.
   */
  alCambiarVienen: (vienen: string) => void;
  alCerrar: () => void;
  alReservar: () => void;
}

export function NuevaReserva({ empresaId, mesa, vienen, ...props }: Props) {
  // Made once per mounted form, so that trying again after a failure sends the same id.
  const [id] = useState(uuid);
  const [nombre, setNombre] = useState('');
  // Together with the minute and the half below, the form starts at 8:00 PM. The two rows of hours
  // share this value, so choosing in one clears the other.
  const [hora, setHora] = useState(8);
  const [minuto, setMinuto] = useState(0);
  // horaEnReloj24 compares with 'PM' exactly; any other text counts as morning.
  const [mitad, setMitad] = useState('PM');
  const [problema, setProblema] = useState<string | null>(null);
  const guardar = useAccion(reservar, { alTerminar: props.alReservar, alFallar: setProblema });
  const inicio = horaEnReloj24(hora, minuto, mitad);
  // From the default 20:00 this gives "21:30". A start after 22:29 ends at 23:59, as a stay is cut
  // at the end of the day.
  const fin = finDeLaReserva(inicio);

  const aceptar = () => {
    // A name of only spaces is refused too, as it is trimmed both here and in the row sent.
    if (!nombre.trim()) return setProblema('La reserva necesita el nombre de quien viene.');
    setProblema(null);
    // The day is read when the form is accepted, not when it was opened. Both times are "HH:MM",
    // so the seconds are added to them here.
    guardar.hacer({
      id,
      company_id: empresaId,
      table_id: mesa.id,
      client_name: nombre.trim(),
      party_size: cuantaGente(vienen, 1),
      booking_date: diaDelTelefono(new Date()),
      start_time: `${inicio}:00`,
      end_time: `${fin}:00`,
    });
  };
  return (
    <Formulario
      titulo={`Reservar la mesa ${mesa.numero}`}
      problema={problema}
      accion="Reservar"
      ocupado={guardar.ocupado}
      alAceptar={aceptar}
      alCerrar={props.alCerrar}
    >
      <Rotulado rotulo="¿A nombre de quién?">
        <Campo
          accessibilityLabel="¿A nombre de quién?"
          placeholder="Escribe un nombre…"
          value={nombre}
          onChangeText={(texto) => {
            // Typing a name clears the message, whether it came from the check or from a failed
            // save.
            setNombre(texto);
            setProblema(null);
          }}
          maxLength={60}
          autoCapitalize="words"
          autoFocus
        />
      </Rotulado>
      <Rotulado rotulo="Hora · hoy">
        <Opciones valores={[12, 1, 2, 3, 4, 5]} elegido={hora} alElegir={setHora} />
        <Opciones valores={[6, 7, 8, 9, 10, 11]} elegido={hora} alElegir={setHora} />
        <Opciones
          valores={[0, 15, 30, 45]}
          elegido={minuto}
          alElegir={setMinuto}
          texto={(valor) => `:${dosCifras(valor)}`}
        />
        <View style={e.opciones}>
          <View style={e.mitad}>
            <Opciones valores={['AM', 'PM']} elegido={mitad} alElegir={setMitad} />
          </View>
          <Text style={[letra.cifraM, e.mitad, e.hora]}>{horaEnReloj12(inicio)}</Text>
        </View>
      </Rotulado>
      <CampoDeGente rotulo="Cuánta gente viene" valor={vienen} alCambiar={props.alCambiarVienen} />
      <Chico>
        {`La mesa queda tomada hasta las ${horaEnReloj12(fin)} — ${MINUTOS_DE_ESTANCIA} minutos de turno. Antes de las ${horaEnReloj12(inicio)} la puedes seguir usando.`}
      </Chico>
    </Formulario>
  );
}

const e = StyleSheet.create({
  opciones: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  opcion: { flex: 1, justifyContent: 'center', paddingHorizontal: 0 },
  mitad: { flex: 1 },
  hora: { textAlign: 'center' },
});

/*
 * Lists the guide's steps as tappable milestones joined by a vertical line. The rows and the count
 * in the header both come from the shared list of steps, and a tap hands the step's number to the
 * caller, who decides what to open. Each row looks its own texts up again by that number, so both
 * sides must count from 1.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { FAMILIA } from '@/ui/familia';
import { Bajada, Cabecera, Icono, Nota, Tarjeta, Titulo } from '@/ui/onboarding';
import { luz, noche, rgba, tipo } from '@/ui/onboarding/tokens';
import { PASOS_DE_LA_GUIA } from '../reglas/guiaDeHacienda';

interface Props {
  alVolver: () => void;
  /**
   * Receives the step counted from 1, not the array index: the first row passes 1.
   */
  alElegir: (paso: number) => void;
}

/** The whole way at a glance: each milestone opens its step. */
export function VistaGeneral({ alVolver, alElegir }: Props) {
  // The index serves as key because the list is a module constant whose rows are not reordered
  // between renders. The title spells the number of steps out as a word, so it has to change along
  // with the list.
  return (
    <>
      <Cabecera
        seccion="Guía de Hacienda"
        derecha={`${PASOS_DE_LA_GUIA.length} pasos`}
        alVolver={alVolver}
      />
      <Titulo>Tus credenciales, en seis pasos</Titulo>
      <Bajada>
        Los hacés en el portal del MH, con tu NIT o DUI. Las pruebas las emites desde Quintavela.
      </Bajada>
      <View style={e.camino}>
        {PASOS_DE_LA_GUIA.map((_, i) => (
          <Hito key={i} numero={i + 1} onPress={() => alElegir(i + 1)} />
        ))}
      </View>
      <Tarjeta>
        <Nota icono="candado" style={e.nota}>
          Al final vas a tener tres cosas: tu NIT, la contraseña de la API y tu certificado. Es todo
          lo que pide Quintavela.
        </Nota>
      </Tarjeta>
    </>
  );
}

/**
 * One row: the rail with its node and line, the texts and the arrow. The label joins number, title
 * and summary, so a screen reader hears the whole step as one button, including the last one,
 * whose number is not drawn.
 */
function Hito({ numero, onPress }: { numero: number; onPress: () => void }) {
  const { titulo, resumen } = PASOS_DE_LA_GUIA[numero - 1]!;
  const primero = numero === 1;
  // The last node shows a check in place of its number and has neither a line below it nor bottom
  // padding. With six steps, 1 to 5 show their numbers and the sixth shows the check.
  const ultimo = numero === PASOS_DE_LA_GUIA.length;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`Paso ${numero}: ${titulo}. ${resumen}`}
      onPress={onPress}
      style={({ pressed }) => [e.hito, pressed && e.hundido]}
    >
      <View style={e.riel}>
        <View style={[e.nodo, primero && e.nodoDeSalida]}>
          {ultimo ? (
            <Icono nombre="check" tamano={18} color={noche.texto2} />
          ) : (
            <Text style={[e.numero, primero && e.numeroDeSalida]}>{numero}</Text>
          )}
        </View>
        {!ultimo && <View style={[e.hilo, primero && e.hiloDeSalida]} />}
      </View>
      <View style={[e.textos, !ultimo && e.conAire]}>
        <Text style={tipo.fuerte}>{titulo}</Text>
        <Text style={e.resumen}>{resumen}</Text>
      </View>
      <View style={e.flecha}>
        <Icono nombre="adelante" tamano={18} color={noche.texto3} />
      </View>
    </Pressable>
  );
}

/**
 * Shared by the rail, the node and the arrow's box. The radius is half of it, 18, which keeps the
 * node round, and the equal heights centre the arrow on the node.
 */
const NODO = 36;

/**
 * The row stretches its children, so the rail is as tall as the texts and `hilo` fills what the
 * node leaves. The space between rows is therefore padding inside the texts (`conAire`): as a
 * margin outside the row it would cut the line before the next node.
 */
const e = StyleSheet.create({
  camino: { marginTop: 28 },
  nota: { marginTop: 0 },
  hito: { flexDirection: 'row', gap: 16 },
  hundido: { opacity: 0.7 },
  riel: { width: NODO, alignItems: 'center' },
  nodo: {
    width: NODO,
    height: NODO,
    borderRadius: NODO / 2,
    borderWidth: 1,
    borderColor: noche.linea2,
    backgroundColor: noche.fondo3,
    alignItems: 'center',
    justifyContent: 'center',
  },
  nodoDeSalida: {
    borderColor: noche.verde,
    backgroundColor: 'rgba(75,227,138,0.14)',
    boxShadow: `0px 0px 18px ${rgba(luz.l2, 0.35)}`,
  },
  numero: { fontFamily: FAMILIA.sansFuerte, fontSize: 15, lineHeight: 20, color: noche.texto2 },
  numeroDeSalida: { color: noche.verde },
  hilo: { flex: 1, width: 2, marginVertical: 4, borderRadius: 1, backgroundColor: noche.linea2 },
  hiloDeSalida: { backgroundColor: 'rgba(75,227,138,0.55)' },
  textos: { flex: 1, minWidth: 0, paddingTop: 6, gap: 2 },
  conAire: { paddingBottom: 20 },
  resumen: { fontFamily: FAMILIA.sans, fontSize: 14, lineHeight: 20, color: noche.texto2 },
  flecha: { height: NODO, justifyContent: 'center' },
});

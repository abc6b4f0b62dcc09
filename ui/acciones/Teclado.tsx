import {
  type AccessibilityRole,
  Platform,
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  View,
  type ViewStyle,
} from 'react-native';
import { toque } from '../controles/toque';
import { FAMILIA } from '../familia';
import { Icono } from '../iconos/Icono';
import type { NombreDeIcono } from '../iconos/trazos';
import { app, tabular } from '../tokens';

export interface Tecla {
  /** What the key shows, and its identity within the pad. */
  texto: string;
  /** What screen readers say instead. */
  etiqueta?: string;
  icono?: NombreDeIcono;
  /** A secondary key, without a face. */
  suave?: boolean;
  onPress: () => void;
}

interface Props {
  teclas: readonly Tecla[];
  /** Height of every key. */
  alto?: number;
  style?: StyleProp<ViewStyle>;
}

// Browsers know no keys of a keyboard: without a role they would not say that it can be pressed.
const ROL: AccessibilityRole = Platform.OS === 'web' ? 'button' : 'keyboardkey';

/** A pad of large keys in rows of three. */
export function Teclado({ teclas, alto = 62, style }: Props) {
  const filas = Array.from({ length: Math.ceil(teclas.length / 3) }, (_, i) =>
    teclas.slice(i * 3, i * 3 + 3),
  );
  return (
    <View accessibilityLabel="Teclado" style={[e.teclado, style]}>
      {filas.map((fila) => (
        <View key={fila[0]?.texto} style={e.fila}>
          {fila.map(({ texto, etiqueta = texto, icono, suave, onPress }) => (
            <Pressable
              key={texto}
              accessibilityRole={ROL}
              accessibilityLabel={etiqueta}
              onPress={() => {
                toque('leve');
                onPress();
              }}
              style={({ pressed }) => [
                e.tecla,
                { height: alto },
                !suave && e.conCara,
                pressed && (suave ? e.suaveHundida : e.hundida),
              ]}
            >
              {icono ? (
                <Icono nombre={icono} tamano={26} color={app.texto2} />
              ) : (
                <Text style={[e.texto, suave && e.textoSuave]}>{texto}</Text>
              )}
            </Pressable>
          ))}
        </View>
      ))}
    </View>
  );
}

const ENCOGIDA = { transform: [{ scale: 0.96 }] };

const e = StyleSheet.create({
  teclado: { gap: 10 },
  fila: { flexDirection: 'row', gap: 10 },
  tecla: { flex: 1, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  conCara: { backgroundColor: app.s1 },
  hundida: { backgroundColor: app.s4, ...ENCOGIDA },
  suaveHundida: { backgroundColor: app.s2, ...ENCOGIDA },
  texto: {
    fontFamily: FAMILIA.sansMedia,
    fontSize: 28,
    lineHeight: 34,
    color: app.texto,
    ...tabular,
  },
  textoSuave: { fontSize: 22, lineHeight: 28, color: app.texto2 },
});

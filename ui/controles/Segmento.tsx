/*
 * Draws a strip of equally wide segments, one for each option, and lights the one whose value is
 * `valor`. It keeps no choice of its own: a press hands the option's value to `alCambiar`, and the
 * light moves when the caller passes that value back.
 */
import { useContext } from 'react';
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { FAMILIA } from '../familia';
import { EnHoja } from '../hojas/EnHoja';
import { app } from '../tokens';

export interface PropsDeSegmento<T> {
  /**
   * Values must differ as text too, since `String(valor)` is the React key: 1 and '1' would clash,
   * and so would two plain objects.
   */
  opciones: readonly { valor: T; etiqueta: string }[];
  valor: T;
  /**
   * Also called when the segment already chosen is pressed.
   */
  alCambiar: (valor: T) => void;
  etiqueta?: string;
  /** Smaller texts, for many or long ones. */
  apretado?: boolean;
  style?: StyleProp<ViewStyle>;
  /** Another kit's look. */
  vista?: Record<'pista' | 'tramo' | 'elegido', ViewStyle> &
    Record<'texto' | 'textoElegido', TextStyle>;
}

/**
 * A `vista` replaces the default look whole, not key by key; `enHoja` and `apretado` still come
 * from the styles below.
 */
export function Segmento<T>({
  opciones,
  valor,
  alCambiar,
  etiqueta,
  apretado,
  style,
  vista = e,
}: PropsDeSegmento<T>) {
  // When this context is set, the track's background becomes `s3`, even over one from `vista`;
  // only `style` comes later.
  const enHoja = useContext(EnHoja);
  return (
    <View
      accessibilityRole="radiogroup"
      accessibilityLabel={etiqueta}
      style={[vista.pista, enHoja && e.enHoja, style]}
    >
      {opciones.map((opcion) => {
        // Strict equality: an object has to be the very one in `opciones`, and a value that
        // matches none leaves nothing lit.
        const elegida = opcion.valor === valor;
        return (
          <Pressable
            key={String(opcion.valor)}
            accessibilityRole="radio"
            aria-checked={elegida}
            onPress={() => alCambiar(opcion.valor)}
            style={[vista.tramo, elegida && vista.elegido]}
          >
            <Text
              numberOfLines={1}
              style={[vista.texto, apretado && e.apretado, elegida && vista.textoElegido]}
            >
              {opcion.etiqueta}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * The segment's radius is the track's less its padding, 16 - 3 = 13, so both corners run parallel.
 */
const e = StyleSheet.create({
  pista: { flexDirection: 'row', gap: 3, padding: 3, borderRadius: 16, backgroundColor: app.s2 },
  enHoja: { backgroundColor: app.s3 },
  tramo: {
    flex: 1,
    minWidth: 0,
    height: 40,
    paddingHorizontal: 4,
    borderRadius: 13,
    alignItems: 'center',
    justifyContent: 'center',
  },
  elegido: { backgroundColor: app.s4 },
  texto: { fontFamily: FAMILIA.sansMedia, fontSize: 14, lineHeight: 18, color: app.texto2 },
  apretado: { fontSize: 13 },
  textoElegido: { color: app.texto },
});

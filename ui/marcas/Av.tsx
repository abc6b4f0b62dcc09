/*
 * Draws a round avatar with initials, whose size comes from a table and whose tint comes from the
 * name unless one is given.
 */
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { FAMILIA } from '../familia';
import { inicialesDe, TINTE, type Tinte, tabular, tinteDe } from '../tokens';

/**
 * Side of the circle, then letter size.
 */
const TAMANOS = { p: [32, 12], m: [40, 14], g: [56, 18], xl: [76, 24] } as const;

interface Props {
  /** The initials and the tint come from it. */
  nombre?: string | null;
  /** Shown in place of the initials. */
  texto?: string;
  /**
   * Wins over the tint worked out from the name.
   */
  tinte?: Tinte;
  tamano?: keyof typeof TAMANOS;
  style?: StyleProp<ViewStyle>;
}

/**
 * `texto` replaces the initials even when it is empty; only null or undefined brings them back.
 */
export function Av({ nombre, texto, tinte, tamano = 'm', style }: Props) {
  const color = TINTE[tinte ?? tinteDe(nombre)];
  // For `g` this gives a side of 56, letters of 18 and a radius of 28.
  const [lado, fontSize] = TAMANOS[tamano];
  return (
    <View
      style={[
        e.circulo,
        { width: lado, height: lado, borderRadius: lado / 2, backgroundColor: color.fondo },
        style,
      ]}
    >
      <Text numberOfLines={1} style={[e.letras, { fontSize, color: color.texto }]}>
        {texto ?? inicialesDe(nombre)}
      </Text>
    </View>
  );
}

const e = StyleSheet.create({
  circulo: { flexShrink: 0, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  letras: { fontFamily: FAMILIA.sansFuerte, ...tabular },
});

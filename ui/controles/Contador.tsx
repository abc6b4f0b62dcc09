/*
 * Draws a number between a minus and a plus button. A press computes the next value from `valor`,
 * holds it within the bounds and hands it to `alCambiar`; the number on screen changes only when
 * the caller passes it back.
 */
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { FAMILIA } from '../familia';
import { Icono } from '../iconos/Icono';
import { app, tabular } from '../tokens';
import { alrededor } from './alrededor';

interface Props {
  valor: number;
  alCambiar: (valor: number) => void;
  min?: number;
  max?: number;
  /** What is counted, for the buttons' labels. */
  etiqueta?: string;
  alto?: number;
  fondo?: string;
  style?: StyleProp<ViewStyle>;
}

/**
 * With the default `max` of infinity, the plus button stays enabled for any finite value.
 */
export function Contador({
  valor,
  alCambiar,
  min = 0,
  max = Number.POSITIVE_INFINITY,
  etiqueta = '',
  alto = 36,
  fondo = app.s2,
  style,
}: Props) {
  // The pill's padding of 3 above and below leaves 30 for the buttons when `alto` is 36.
  const lado = alto - 6;
  // A step from a fraction, or from beyond a bound, stops at the bound.
  const boton = (icono: 'menos' | 'sumar', paso: 1 | -1, verbo: string) => {
    // A value outside the range can still come back: 12 with a `max` of 10 disables plus, and
    // minus gives 10, not 11.
    const enElTope = paso < 0 ? valor <= min : valor >= max;
    return (
      <Pressable
        accessibilityRole="button"
        aria-disabled={enElTope}
        accessibilityLabel={`${verbo} uno de ${etiqueta}`}
        {...alrededor(6)}
        disabled={enElTope}
        onPress={() => alCambiar(Math.min(max, Math.max(min, valor + paso)))}
        style={[
          e.boton,
          { width: lado, height: lado, borderRadius: lado / 2 },
          enElTope && e.enElTope,
        ]}
      >
        <Icono nombre={icono} tamano={13} grosor="grueso" />
      </Pressable>
    );
  };
  return (
    <View
      style={[e.pastilla, { height: alto, borderRadius: alto / 2, backgroundColor: fondo }, style]}
    >
      {boton('menos', -1, 'Quitar')}
      <Text accessibilityLabel={String(valor)} style={e.valor}>
        {valor}
      </Text>
      {boton('sumar', 1, 'Agregar')}
    </View>
  );
}

/**
 * The number's minimum width keeps the buttons in place while its digits fit within 28.
 */
const e = StyleSheet.create({
  pastilla: {
    flexDirection: 'row',
    alignItems: 'center',
    flexShrink: 0,
    padding: 3,
    gap: 2,
  },
  boton: { alignItems: 'center', justifyContent: 'center', backgroundColor: app.s4 },
  enElTope: { opacity: 0.4 },
  valor: {
    minWidth: 28,
    textAlign: 'center',
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 15,
    lineHeight: 19,
    color: app.texto,
    ...tabular,
  },
});

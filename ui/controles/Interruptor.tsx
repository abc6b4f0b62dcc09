/*
 * Draws an on/off switch that keeps no state. A press hands the opposite of `valor` to
 * `alCambiar`, and the knob moves only when the caller draws again with the new value.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { app } from '../tokens';
import { alrededor } from './alrededor';

interface Props {
  valor: boolean;
  alCambiar: (valor: boolean) => void;
  etiqueta?: string;
  /**
   * Blocks presses and fades the switch; whether it is on is still up to `valor` alone.
   */
  apagado?: boolean;
}

export function Interruptor({ valor, alCambiar, etiqueta, apagado = false }: Props) {
  return (
    <Pressable
      accessibilityRole="switch"
      aria-checked={valor}
      aria-disabled={apagado}
      accessibilityLabel={etiqueta}
      {...alrededor(8)}
      disabled={apagado}
      onPress={() => alCambiar(!valor)}
      style={[e.pista, valor && e.encendida, apagado && e.apagada]}
    >
      <View style={e.perilla} />
    </Pressable>
  );
}

/**
 * The knob moves by the track's `alignItems`: 50 wide less 3 + 3 of padding leaves 44, so a knob
 * of 24 travels 20.
 */
const e = StyleSheet.create({
  pista: {
    width: 50,
    height: 30,
    padding: 3,
    flexShrink: 0,
    borderRadius: 15,
    alignItems: 'flex-start',
    backgroundColor: app.s4,
  },
  encendida: { alignItems: 'flex-end', backgroundColor: app.verde },
  apagada: { opacity: 0.45 },
  perilla: {
    width: 24,
    height: 24,
    borderRadius: 12,
    backgroundColor: app.blanco,
    boxShadow: '0px 2px 6px rgba(0,0,0,0.4)',
  },
});

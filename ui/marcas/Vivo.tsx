/*
 * Draws a dot with an animated ring behind it, or the dot alone under reduced motion.
 */
import { StyleSheet, View } from 'react-native';
import { Bucle, bucle } from '../movimiento/Bucle';
import { useMovimientoReducido } from '../movimiento/useMovimientoReducido';
import { app } from '../tokens';

/**
 * By 0.7 the ring has faded out; the rest of the loop is a pause before the next wave.
 */
const ONDA = bucle({
  ms: 2400,
  // Fast at first, then slowing: 0.5 becomes 0.75.
  curva: (t) => 1 - (1 - t) ** 2,
  opacity: [
    [0, 0.55],
    [0.7, 0],
    [1, 0],
  ],
  scale: [
    [0, 1],
    [0.7, 3.2],
    [1, 3.2],
  ],
});

/** A dot with a ring that keeps swelling and fading: something is live. */
export function Vivo({ color = app.menta, tamano = 8 }: { color?: string; tamano?: number }) {
  const reducido = useMovimientoReducido();
  const punto = {
    width: tamano,
    height: tamano,
    borderRadius: tamano / 2,
    backgroundColor: color,
  };
  // The box keeps the dot's size, so the swelling ring moves no neighbours.
  return (
    <View style={{ width: tamano, height: tamano }}>
      {!reducido && <Bucle de={ONDA} style={[StyleSheet.absoluteFill, punto]} />}
      <View style={punto} />
    </View>
  );
}

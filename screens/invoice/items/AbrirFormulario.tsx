/*
 * Offers to open the form for another line, with a button that pulses unless the user asked for
 * reduced motion.
 */
import { Easing } from 'react-native';
import { Boton } from '@/ui';
import { Bucle, bucle } from '@/ui/movimiento/Bucle';
import { useMovimientoReducido } from '@/ui/movimiento/useMovimientoReducido';

/**
 * One beat of two seconds, 1 to 1.05 and back. It ends at the scale it began with, so the loop has
 * no jump.
 */
const LATIDO = bucle({
  ms: 2000,
  scale: [
    [0, 1],
    [0.5, 1.05],
    [1, 1],
  ],
  curva: Easing.inOut(Easing.ease),
});

/** Stands where the form opens, once there is a line. */
export function AbrirFormulario({ onPress }: { onPress: () => void }) {
  const quieto = useMovimientoReducido();
  return (
    <Bucle de={LATIDO} corre={!quieto}>
      <Boton variante="contorno" punteado icono="mas" onPress={onPress}>
        Agregar otro item
      </Boton>
    </Bucle>
  );
}

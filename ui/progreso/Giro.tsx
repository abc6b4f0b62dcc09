/*
 * Wraps `Aro` as a small spinner that stands still under reduced motion and is hidden from screen
 * readers.
 */
import { View } from 'react-native';
import { useMovimientoReducido } from '../movimiento/useMovimientoReducido';
import { app } from '../tokens';
import { Aro, vuelta } from './Aro';

/**
 * Made once for the module, so all spinners share one definition of the turn.
 */
const VUELTA = vuelta(800);

/** The small spinner of whatever loads. */
export function Giro({ tamano = 14, color = app.menta }: { tamano?: number; color?: string }) {
  const reducido = useMovimientoReducido();
  return (
    <View aria-hidden>
      <Aro
        de={VUELTA}
        corre={!reducido}
        tamano={tamano}
        grosor={2}
        color={color}
        pista="rgba(75,227,138,0.25)"
      />
    </View>
  );
}

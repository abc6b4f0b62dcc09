import { Animated } from 'react-native';
import { Boton } from '@/ui';
import { usePulse } from '@/ui/movimiento/animaciones';

/** Stands where the form opens. */
export function AbrirFormulario({ hayOtros, onPress }: { hayOtros: boolean; onPress: () => void }) {
  const { animatedStyle } = usePulse(1, 1.05, 1000);
  return (
    <Animated.View style={animatedStyle}>
      <Boton variante="contorno" punteado icono="mas" onPress={onPress}>
        {hayOtros ? 'Agregar otro item' : 'Agregar item personalizado'}
      </Boton>
    </Animated.View>
  );
}

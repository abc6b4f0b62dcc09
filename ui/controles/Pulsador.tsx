import type { ReactNode } from 'react';
import {
  ActivityIndicator,
  Animated,
  Pressable,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import { textoDe } from '../marco/textoDe';
import { useResorte } from '../movimiento/useResorte';
import { useCederAlPulsar } from '../rebote/useCederElPaso';
import { toque } from './toque';

/** What every button of the kits takes. */
export interface PropsDePulsador {
  onPress?: () => void;
  apagado?: boolean;
  /** Busy: takes no press and shows a spinner. */
  cargando?: boolean;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
  accessibilityHint?: string;
  testID?: string;
}

interface Props extends PropsDePulsador {
  /** The pressable surface; `style` belongs to the wrapper that shrinks with it. */
  cara: StyleProp<ViewStyle>;
  /** Its size under the finger. */
  hundido?: number;
  tic?: 'leve' | 'medio';
  /** Of the spinner, which takes the content's place. */
  tinta?: string;
  /** The label, which who listens is told while the spinner hides it. */
  etiqueta?: ReactNode;
  children: ReactNode;
}

/** Presses alike under every look: the spring, the tick, and no second press while something runs. */
export function Pulsador({
  onPress,
  apagado = false,
  cargando = false,
  style,
  accessibilityLabel,
  cara,
  hundido = 0.98,
  tic,
  tinta,
  etiqueta,
  children,
  ...resto
}: Props) {
  const { estilo, ...resorte } = useResorte(hundido);
  const detenido = apagado || cargando;
  const texto = accessibilityLabel ?? textoDe(etiqueta);
  const dicho = accessibilityLabel ?? (cargando ? texto : null);
  const alPulsar = useCederAlPulsar(texto);
  return (
    <Animated.View style={[estilo, style]}>
      <Pressable
        accessibilityRole="button"
        aria-disabled={detenido}
        aria-busy={cargando}
        accessibilityLabel={dicho ?? undefined}
        disabled={detenido}
        onPress={() => {
          toque(tic);
          alPulsar();
          onPress?.();
        }}
        style={cara}
        {...resorte}
        {...resto}
      >
        {cargando ? <ActivityIndicator color={tinta} /> : children}
      </Pressable>
    </Animated.View>
  );
}

import { type ReactNode, useEffect } from 'react';
import { Animated, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icono } from '@/ui';
import { degradado } from '@/ui/dibujo/degradado';
import { useAnimatedValue } from '@/ui/movimiento/animaciones';
import { nativo } from '@/ui/movimiento/nativo';
import { useMovimientoReducido } from '@/ui/movimiento/useMovimientoReducido';
import { app } from '@/ui/tokens';

/** The ground of a sale that was paid through the gateway. */
export const FONDO_PAGADO = degradado({ colores: app.hero, paradas: [0, 0.56, 1] });

export const ladoDeLaMarca = (chica?: boolean) => (chica ? 84 : 112);

interface Props {
  chica?: boolean;
  /** For the green ground. */
  clara?: boolean;
  /** In place of the check. */
  children?: ReactNode;
}

/** The check of a sale that is paid. */
export function Marca({ chica, clara, children }: Props) {
  const lado = ladoDeLaMarca(chica);
  return (
    <View
      style={[
        e.disco,
        clara ? e.clara : e.verde,
        { width: lado, height: lado, borderRadius: lado / 2 },
      ]}
    >
      {children ?? (
        <Icono
          nombre="check"
          tamano={Math.round(lado * 0.48)}
          color={clara ? app.hero[0] : app.menta}
          grosor="grueso"
        />
      )}
    </View>
  );
}

interface PropsDeEntrada {
  /** The size that it grows from. */
  desde: number;
  friction: number;
  tension: number;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Fades in and grows on a spring, once. */
export function Entrada({ desde, friction, tension, style, children }: PropsDeEntrada) {
  const v = useAnimatedValue(useMovimientoReducido() ? 1 : 0);
  useEffect(() => {
    Animated.spring(v, { toValue: 1, friction, tension, useNativeDriver: nativo }).start();
  }, [v, friction, tension]);
  const scale = v.interpolate({ inputRange: [0, 1], outputRange: [desde, 1] });
  return (
    <Animated.View style={[style, { opacity: v, transform: [{ scale }] }]}>
      {children}
    </Animated.View>
  );
}

const e = StyleSheet.create({
  disco: { alignItems: 'center', justifyContent: 'center', alignSelf: 'center' },
  clara: { backgroundColor: app.blanco },
  verde: { backgroundColor: 'rgba(34,197,94,0.16)', borderWidth: 2, borderColor: app.menta },
});

/*
 * Draws an icon centred on a circle. With `onPress` the circle is a button that dims while held
 * and reacts a little beyond its edge; otherwise the same face is a plain view.
 */
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { alrededor } from '../controles/alrededor';
import { type GrosorDeIcono, Icono } from '../iconos/Icono';
import type { NombreDeIcono } from '../iconos/trazos';
import { useCederAlPulsar } from '../rebote/useCederElPaso';
import { app } from '../tokens';

interface Props {
  icono: NombreDeIcono;
  /** Without it the circle is a plain badge. */
  onPress?: () => void;
  /**
   * Spoken name of the button, also handed to `useCederAlPulsar`; a plain badge doesn't announce
   * it.
   */
  etiqueta?: string;
  tamano?: number;
  /**
   * Half the diameter by default, rounded: 44 gives 22. The default reads `tamano`, which
   * therefore has to come before it in the parameters.
   */
  tamanoIcono?: number;
  color?: string;
  fondo?: string;
  /** Without a face. */
  vacio?: boolean;
  grosor?: GrosorDeIcono;
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

export function Redondo({
  icono,
  onPress,
  etiqueta,
  tamano = 44,
  tamanoIcono = Math.round(tamano * 0.5),
  color = app.texto,
  fondo = app.s2,
  vacio,
  grosor,
  style,
  testID,
}: Props) {
  const cara = [
    e.cara,
    { width: tamano, height: tamano, borderRadius: tamano / 2 },
    !vacio && { backgroundColor: fondo },
  ];
  // Called before the early return, so the order of hooks holds when `onPress` comes or goes
  // between renders.
  const alPulsar = useCederAlPulsar(etiqueta);
  const dibujo = <Icono nombre={icono} tamano={tamanoIcono} color={color} grosor={grosor} />;
  if (!onPress) return <View style={[cara, style]}>{dibujo}</View>;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={etiqueta}
      {...alrededor(8)}
      onPress={() => {
        // Runs ahead of the caller's handler, so it has taken place whatever that handler does.
        alPulsar();
        onPress();
      }}
      testID={testID}
      style={({ pressed }) => [cara, pressed && e.hundido, style]}
    >
      {dibujo}
    </Pressable>
  );
}

/**
 * Without `flexShrink: 0` a crowded row could squeeze the circle into an oval.
 */
const e = StyleSheet.create({
  cara: { flexShrink: 0, alignItems: 'center', justifyContent: 'center' },
  hundido: { opacity: 0.72 },
});

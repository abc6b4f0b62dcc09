/*
 * Holds what sheets and dialogs share: the entrance movement, the ground that closes them on a
 * touch, the handle and the heading. The parts keep no state between them; whoever draws the sheet
 * passes `visible` to the movement and puts its result in an animated style.
 */
import { type ReactNode, useEffect } from 'react';
import { Animated, Pressable, StyleSheet, Text, View } from 'react-native';
import type { NombreDeIcono } from '../iconos/trazos';
import { Disco } from '../marcas/Disco';
import { useAnimatedValue } from '../movimiento/animaciones';
import { nativo } from '../movimiento/nativo';
import { useMovimientoReducido } from '../movimiento/useMovimientoReducido';
import { app, type ColorDeDisco, letra, medidas } from '../tokens';

/** The way in of every sheet and dialog; they leave at once. */
export function useAparicion(visible: boolean, subida: number) {
  const v = useAnimatedValue(0);
  const reducido = useMovimientoReducido();
  useEffect(() => {
    // Closing puts the value back to 0, or the next opening would start at 1 and show no movement.
    // Reduced motion jumps straight to the end.
    if (!visible || reducido) {
      v.stopAnimation();
      v.setValue(visible ? 1 : 0);
      return;
    }
    Animated.spring(v, {
      toValue: 1,
      speed: 16,
      bounciness: 3,
      useNativeDriver: nativo,
    }).start();
  }, [visible, reducido, v]);
  // The spring may run past 1. Opacity is clamped there, but the shift is not: with `subida` at
  // 40, a value of 1.05 lifts the sheet 2 above its resting place before it settles.
  return {
    opacity: v.interpolate({ inputRange: [0, 1], outputRange: [0, 1], extrapolate: 'clamp' }),
    transform: [{ translateY: v.interpolate({ inputRange: [0, 1], outputRange: [subida, 0] }) }],
  };
}

/** The dark ground under a sheet: a touch on it closes. */
export function Fondo({ alCerrar }: { alCerrar: () => void }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="Cerrar"
      // The Escape key closes too: the tabulator goes straight to the content.
      tabIndex={-1}
      onPress={alCerrar}
      style={[StyleSheet.absoluteFill, e.fondo]}
    />
  );
}

export function Asa() {
  return <View style={e.asa} />;
}

export interface Encabezado {
  titulo?: string;
  detalle?: string;
  icono?: NombreDeIcono;
  color?: ColorDeDisco;
  /** In place of the disc. */
  marca?: ReactNode;
}

export function CabezaDeHoja({ titulo, detalle, icono, color, marca }: Encabezado) {
  // The title decides for the whole heading: with none, or an empty one, the detail and the mark
  // are not drawn either.
  if (!titulo) return null;
  return (
    <View style={e.cabeza}>
      {marca || (icono && <Disco tamano="g" icono={icono} color={color} />)}
      <View style={e.textos}>
        <Text accessibilityRole="header" style={[letra.h2, e.titulo]}>
          {titulo}
        </Text>
        {!!detalle && <Text style={[letra.chico, e.detalle]}>{detalle}</Text>}
      </View>
    </View>
  );
}

export const ANCHO_DE_HOJA = medidas.columna + 40;

const e = StyleSheet.create({
  fondo: { backgroundColor: 'rgba(2,4,3,0.6)', cursor: 'auto' },
  asa: {
    width: 38,
    height: 5,
    borderRadius: 3,
    backgroundColor: app.linea3,
    alignSelf: 'center',
    marginBottom: 18,
  },
  cabeza: { flexDirection: 'row', alignItems: 'center', gap: 14, marginBottom: 6 },
  textos: { flex: 1, minWidth: 0 },
  titulo: { fontSize: 22, lineHeight: 28 },
  detalle: { marginTop: 2 },
});

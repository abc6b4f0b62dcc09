/*
 * Draws a round disc with a gradient face and an icon or other content in its middle. The faces
 * are prepared per colour when the module loads, and a disc only picks its own by key. The glyph's
 * colour comes from the same `DISCO` entry, so face and glyph stay matched.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { degradado } from '../dibujo/degradado';
import { type GrosorDeIcono, Icono } from '../iconos/Icono';
import type { NombreDeIcono } from '../iconos/trazos';
import { type ColorDeDisco, DISCO } from '../tokens';

/**
 * Side of the disc, then size of the glyph: `g` is a disc of 52 with a glyph of 24.
 */
const TAMANOS = { xs: [26, 14], p: [32, 16], m: [40, 20], g: [52, 24] } as const;

// Made once: lists draw hundreds of them.
const CARAS = StyleSheet.create(
  Object.fromEntries(
    Object.entries(DISCO).map(([color, { claro, oscuro }]) => [
      color,
      degradado({ colores: [claro, oscuro], de: [0.22, 0], a: [0.78, 1] }),
    ]),
  ) as Record<ColorDeDisco, ViewStyle>,
);

interface Props {
  color?: ColorDeDisco;
  icono?: NombreDeIcono;
  tamano?: keyof typeof TAMANOS;
  grosor?: GrosorDeIcono;
  /**
   * Greys the disc and halves its opacity, whatever `color` says.
   */
  apagado?: boolean;
  /** Drawn when there is no `icono`. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

export function Disco({
  color: pedido = 'verde',
  icono,
  tamano = 'm',
  grosor,
  apagado,
  children,
  style,
}: Props) {
  // Face and glyph both read this, not `pedido`, or a dimmed disc would keep a coloured glyph.
  const color = apagado ? 'gris' : pedido;
  const [lado, glifo] = TAMANOS[tamano];
  return (
    <View
      style={[
        e.disco,
        CARAS[color],
        { width: lado, height: lado, borderRadius: lado / 2 },
        apagado && e.apagado,
        style,
      ]}
    >
      {icono ? (
        <Icono nombre={icono} tamano={glifo} color={DISCO[color].glifo} grosor={grosor} />
      ) : (
        children
      )}
    </View>
  );
}

const e = StyleSheet.create({
  disco: { flexShrink: 0, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  apagado: { opacity: 0.5 },
});

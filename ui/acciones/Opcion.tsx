/*
 * Draws option cards, each with a disc, a title and an optional detail, and the wrapping row that
 * lays them out in pairs. A card works out from its props whether it can be pressed, and takes its
 * optional tint from a table of gradients shared by all cards. It keeps no state, so the caller
 * turns `cargando` on and off.
 */
import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { degradado } from '../dibujo/degradado';
import { FAMILIA } from '../familia';
import type { NombreDeIcono } from '../iconos/trazos';
import { Disco } from '../marcas/Disco';
import { Giro } from '../progreso/Giro';
import { porCristal, vidrioDe } from '../tarjetas/vidrioDe';
import { app, type ColorDeDisco, letra } from '../tokens';

interface PropsDeOpcion {
  icono: NombreDeIcono;
  color?: ColorDeDisco;
  titulo: string;
  detalle?: string;
  /** Without it the card takes no press. */
  onPress?: () => void;
  cargando?: boolean;
  apagada?: boolean;
  /** Tints the card with its colour. */
  tenida?: boolean;
  style?: StyleProp<ViewStyle>;
}

/**
 * Built once when the module loads, not on each render. A colour may have no entry: the lookup
 * then gives undefined, which a style array ignores, and the card keeps its plain background. The
 * gradient ends in `app.s3`, the same colour as that background.
 */
const TINTES: Partial<Record<ColorDeDisco, ViewStyle>> = porCristal((color) =>
  degradado({
    colores: [vidrioDe(color, 0.24), app.s3],
    paradas: [0, 0.7],
    de: [0.2, 0],
    a: [0.8, 1],
    proporcion: 1.7,
  }),
);

export function Opcion({
  icono,
  color = 'verde',
  titulo,
  detalle,
  onPress,
  cargando = false,
  apagada = false,
  tenida,
  style,
}: PropsDeOpcion) {
  // A card without `onPress` counts as disabled too, yet it is not dimmed: only `apagada` does
  // that.
  const detenida = apagada || cargando || !onPress;
  // The tint comes first among the children so that it lies beneath the disc and the texts.
  return (
    <Pressable
      accessibilityRole="button"
      aria-disabled={detenida}
      aria-busy={cargando}
      accessibilityLabel={detalle ? `${titulo}. ${detalle}` : titulo}
      disabled={detenida}
      onPress={onPress}
      style={({ pressed }) => [
        e.carta,
        apagada && e.apagada,
        pressed && !detenida && e.hundida,
        style,
      ]}
    >
      {tenida && <View style={[StyleSheet.absoluteFill, TINTES[color]]} />}
      <View style={e.cabeza}>
        <Disco icono={icono} color={color} tamano="p" />
        {cargando && <Giro tamano={16} />}
      </View>
      <Text numberOfLines={1} style={e.titulo}>
        {titulo}
      </Text>
      {!!detalle && (
        <Text numberOfLines={1} style={[letra.chico, e.detalle]}>
          {detalle}
        </Text>
      )}
    </Pressable>
  );
}

/** Option cards, two to a row. */
export function Opciones({
  children,
  style,
}: {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}) {
  return <View style={[e.rejilla, style]}>{children}</View>;
}

/**
 * Two cards take 92% plus the gap of 8, and a third would need 138%, so it wraps. `flexGrow`
 * shares out what is left, which also lets a lone last card fill its row. `overflow` clips the
 * square tint to the rounded corners.
 */
const e = StyleSheet.create({
  rejilla: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  carta: {
    flexGrow: 1,
    flexBasis: '46%',
    minHeight: 96,
    padding: 14,
    borderRadius: 22,
    overflow: 'hidden',
    backgroundColor: app.s3,
  },
  apagada: { opacity: 0.5 },
  hundida: { transform: [{ scale: 0.98 }] },
  cabeza: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  titulo: {
    marginTop: 12,
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 15,
    lineHeight: 20,
    color: app.texto,
  },
  detalle: { marginTop: 2 },
});

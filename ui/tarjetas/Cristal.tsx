/*
 * Draws a card of coloured glass, which is a button when it has an `onPress` and a plain view
 * otherwise. Its look comes from a table of styles, one set per tint, prepared when the module
 * loads and merely looked up on rendering. `CodigoCristal` and `CintaCristal` are decorations to
 * pass as children; the first places itself by the card's face.
 */
import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { degradado } from '../dibujo/degradado';
import { FAMILIA } from '../familia';
import { Icono } from '../iconos/Icono';
import type { NombreDeIcono } from '../iconos/trazos';
import { botonElegido } from '../marco/botonElegido';
import { app, type ColorDeCristal, tabular } from '../tokens';
import { porCristal, vidrioDe } from './vidrioDe';

/**
 * The shadow is kept apart from the face because they go on different views: the face clips its
 * content, the outer box must not.
 */
const TINTES = porCristal((color) =>
  StyleSheet.create({
    sombra: { boxShadow: `0px 22px 46px -28px ${vidrioDe(color, 0.9)}` },
    cara: {
      borderColor: vidrioDe(color, 0.44),
      ...degradado({
        colores: [vidrioDe(color, 0.52), vidrioDe(color, 0.26), vidrioDe(color, 0.14)],
        paradas: [0, 0.52, 1],
        de: [0.2, 0],
        a: [0.8, 1],
        proporcion: 1.2,
      }),
    },
    charco: { backgroundColor: vidrioDe(color, 0.22) },
  }),
);

interface PropsDeCristal {
  color: ColorDeCristal;
  children?: ReactNode;
  /**
   * Without it the label and the hint are not used, and the card announces no chosen state.
   */
  onPress?: () => void;
  /** Grey and dimmed, yet pressable, so that the screen can say why. */
  bloqueado?: boolean;
  /**
   * Adds a green border and a check in the upper right corner.
   */
  elegido?: boolean;
  /**
   * Applied last on the outer box, so it wins over the card's own styles there, the pressed one
   * included.
   */
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
  accessibilityHint?: string;
  testID?: string;
}

/** A card of tinted glass. */
export function Cristal({
  color,
  children,
  onPress,
  bloqueado,
  elegido = false,
  style,
  accessibilityLabel,
  accessibilityHint,
  testID,
}: PropsDeCristal) {
  // Blocked wins over the colour asked for.
  const tinte = TINTES[bloqueado ? 'gris' : color];
  const caja = [e.caja, tinte.sombra, bloqueado && e.bloqueado];
  // Order matters: the pool of colour lies under the children, and the check over them.
  // `e.elegido` comes after the tint so that its border replaces the tinted one.
  const cara = (
    <View style={[e.cara, tinte.cara, elegido && e.elegido]}>
      <View style={[e.charco, tinte.charco]} />
      {children}
      {elegido && (
        <View style={e.marca}>
          <Icono nombre="check" tamano={14} color={app.tinta} grosor="grueso" />
        </View>
      )}
    </View>
  );
  if (!onPress) {
    return (
      <View testID={testID} style={[caja, style]}>
        {cara}
      </View>
    );
  }
  // The button isn't disabled when `bloqueado`, so `onPress` runs all the same and the caller has
  // to tell the cases apart.
  return (
    <Pressable
      accessibilityRole="button"
      {...botonElegido(elegido)}
      accessibilityLabel={accessibilityLabel}
      accessibilityHint={accessibilityHint}
      testID={testID}
      onPress={onPress}
      style={({ pressed }) => [caja, pressed && e.hundida, style]}
    >
      {cara}
    </Pressable>
  );
}

/** A short code in a card's upper right corner. */
export function CodigoCristal({ children, candado }: { children?: ReactNode; candado?: boolean }) {
  // Placed absolutely, so it takes no room among the children and needs to be a direct child of
  // the card to land in its corner.
  return (
    <View style={e.codigo}>
      {candado && <Icono nombre="candado" tamano={11} color={TENUE} grosor="grueso" />}
      <Text style={e.textoDeCodigo}>{children}</Text>
    </View>
  );
}

/** A ribbon above a card's name. */
export function CintaCristal({ children, icono }: { children?: ReactNode; icono?: NombreDeIcono }) {
  // The icon is filled as well as outlined in white. The ribbon hugs its text at the start of the
  // line instead of stretching across the card.
  return (
    <View style={e.cinta}>
      {icono && <Icono nombre={icono} tamano={12} color={app.blanco} relleno={app.blanco} />}
      <Text style={e.textoDeCinta}>{children}</Text>
    </View>
  );
}

/**
 * Must stay above the stylesheet, which reads it while the module loads; `CodigoCristal` can stand
 * before it because it reads it only on rendering.
 */
const TENUE = 'rgba(255,255,255,0.92)';

/**
 * Box and face repeat the radius of 28, since the shadow follows the one and the clipping the
 * other. The pool, 140 across, hangs 34 over the right and bottom edges, and the face cuts it off
 * there.
 */
const e = StyleSheet.create({
  caja: { borderRadius: 28 },
  bloqueado: { opacity: 0.72 },
  hundida: { transform: [{ scale: 0.98 }] },
  cara: { flexGrow: 1, borderRadius: 28, borderWidth: 1, overflow: 'hidden' },
  elegido: { borderWidth: 1.5, borderColor: app.menta },
  charco: {
    position: 'absolute',
    right: -34,
    bottom: -34,
    width: 140,
    height: 140,
    borderRadius: 70,
  },
  marca: {
    position: 'absolute',
    top: 12,
    right: 12,
    width: 24,
    height: 24,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: app.menta,
  },
  codigo: {
    position: 'absolute',
    top: 12,
    right: 12,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    height: 22,
    paddingHorizontal: 8,
    borderRadius: 11,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.2)',
    backgroundColor: 'rgba(255,255,255,0.14)',
  },
  textoDeCodigo: {
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 11,
    lineHeight: 14,
    color: TENUE,
    ...tabular,
  },
  cinta: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 5,
    height: 24,
    marginBottom: 8,
    paddingHorizontal: 10,
    borderRadius: 12,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.22)',
    backgroundColor: 'rgba(255,255,255,0.18)',
  },
  textoDeCinta: {
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 11.5,
    lineHeight: 14,
    color: app.blanco,
  },
});

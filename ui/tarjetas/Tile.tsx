/*
 * Draws shortcut cards and the wrapping grid that holds them. Each card is a pressable outer box,
 * which takes the grid's width rules and the pressed effect, around a face that carries the
 * gradient, picture, text and badge. The gradients are made when the module loads, in a narrow and
 * a wide set, and a render only looks one up by `ancha` and `color`.
 */
import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { degradado } from '../dibujo/degradado';
import { FAMILIA } from '../familia';
import { Ilustracion } from '../ilustraciones/Ilustracion';
import type { NombreDeIlustracion } from '../ilustraciones/ilustraciones';
import { app, type ColorDeCristal } from '../tokens';
import { porCristal, vidrioDe } from './vidrioDe';

/**
 * Builds a face for each glass colour at one width-to-height ratio. The tint, at 0.18 strength,
 * starts at the top and gives way to `app.s1` at 0.58 of the gradient.
 */
const caras = (proporcion: number) =>
  porCristal((color) =>
    degradado({
      colores: [vidrioDe(color, 0.18), app.s1],
      paradas: [0, 0.58],
      de: [0.3, 0],
      a: [0.7, 1],
      proporcion,
    }),
  );
/**
 * Ratios are nominal: 1.2 serves the half-row tile and 2.7 the whole-row one, whatever size the
 * layout ends up giving them.
 */
const CARAS = caras(1.2);
const CARAS_ANCHAS = caras(2.7);

interface PropsDeTile {
  titulo: string;
  texto?: string;
  color: ColorDeCristal;
  arte?: NombreDeIlustracion;
  /** Takes a whole row. */
  ancha?: boolean;
  /** A badge in the upper right corner. */
  insignia?: ReactNode;
  onPress?: () => void;
  /**
   * Goes on the outer box after the pressed style, so a `transform` given here replaces the shrink
   * on press.
   */
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

/** A shortcut: a pressable card whose picture runs off its lower right corner. */
export function Tile({
  titulo,
  texto,
  color,
  arte,
  ancha,
  insignia,
  onPress,
  style,
  testID,
}: PropsDeTile) {
  // The label joins both texts, as in "Ventas. De hoy", so a screen reader says the card as one
  // button.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={texto ? `${titulo}. ${texto}` : titulo}
      testID={testID}
      onPress={onPress}
      style={({ pressed }) => [e.caja, ancha && e.cajaAncha, pressed && e.hundida, style]}
    >
      <View style={[e.cara, ancha && e.caraAncha, (ancha ? CARAS_ANCHAS : CARAS)[color]]}>
        {arte && <Ilustracion nombre={arte} ancho={ancha ? 150 : 104} style={e.arte} />}
        <Text numberOfLines={1} style={e.titulo}>
          {titulo}
        </Text>
        {!!texto && (
          <Text numberOfLines={3} style={[e.texto, ancha && e.textoAncho]}>
            {texto}
          </Text>
        )}
        {!!insignia && <View style={e.insignia}>{insignia}</View>}
      </View>
    </Pressable>
  );
}

/** The grid of tiles, two to a row. */
export function Tiles({ children, style }: { children?: ReactNode; style?: StyleProp<ViewStyle> }) {
  return <View style={[e.rejilla, style]}>{children}</View>;
}

/**
 * Two tiles start at 46% each and a third would make 138%, so it wraps. They grow up to 48.4%, and
 * the 3.2% left over becomes the gutter through `space-between`. The same cap keeps a lone last
 * tile from filling its row; `cajaAncha` must lift both the basis and the cap to take the whole
 * width.
 */
const e = StyleSheet.create({
  rejilla: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    rowGap: 12,
  },
  caja: {
    flexBasis: '46%',
    flexGrow: 1,
    maxWidth: '48.4%',
    minWidth: 0,
    borderRadius: 26,
    overflow: 'hidden',
  },
  cajaAncha: { flexBasis: '100%', maxWidth: '100%' },
  hundida: { transform: [{ scale: 0.98 }] },
  cara: { flexGrow: 1, minHeight: 152, padding: 16, borderRadius: 26, overflow: 'hidden' },
  caraAncha: { minHeight: 136 },
  arte: { position: 'absolute', right: -6, bottom: -4 },
  titulo: {
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 17,
    lineHeight: 22,
    letterSpacing: -0.17,
    color: app.texto,
  },
  texto: {
    marginTop: 3,
    maxWidth: 118,
    fontFamily: FAMILIA.sans,
    fontSize: 13,
    lineHeight: 18,
    color: app.texto2,
  },
  textoAncho: { maxWidth: 170 },
  insignia: { position: 'absolute', top: 14, right: 14 },
});

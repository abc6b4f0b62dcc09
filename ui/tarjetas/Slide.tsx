/*
 * Draws a carousel card: a gradient face with an optional picture, tag, text and button around a
 * two-part title. The faces are built once, when the module loads, and each render only picks one
 * by `color`; the height goes through `cajaConLetras` on each render. The picture comes first in
 * the tree, so the tag, title, text and button are painted over it. The button hangs from the
 * bottom edge, outside the column of text, so the column has to end above it by its own measures.
 */
import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { degradado } from '../dibujo/degradado';
import { FAMILIA } from '../familia';
import { Ilustracion } from '../ilustraciones/Ilustracion';
import type { NombreDeIlustracion } from '../ilustraciones/ilustraciones';
import { Vivo } from '../marcas/Vivo';
import { cajaConLetras } from '../marco/cajaConLetras';
import { H2 } from '../marco/textos';
import { app, type ColorDeSlide, SLIDE } from '../tokens';

export const ANCHO_DE_SLIDE = 322;
/**
 * Base height, before `cajaConLetras`. It also sets the gradient's proportion, so changing it
 * changes both.
 */
const ALTO = 216;

/**
 * Room inside the title's own box: the serif emphasis is taller than its line, and a text cut to two
 * lines clips what stands out. The margins around it give the same room back.
 */
export const HOLGURA_DEL_TITULO = { arriba: 10, abajo: 2 };

/**
 * One gradient for each key of `SLIDE`, at 322 / 216, about 1.49. Wide slides and slides of
 * another height reuse the same one. The three stops pair with the three colours of each `SLIDE`
 * entry, so both lists must keep the same length.
 */
const CARAS = StyleSheet.create(
  Object.fromEntries(
    Object.entries(SLIDE).map(([color, colores]) => [
      color,
      degradado({
        colores,
        paradas: [0, 0.55, 1],
        de: [0.22, 0],
        a: [0.78, 1],
        proporcion: ANCHO_DE_SLIDE / ALTO,
      }),
    ]),
  ) as Record<ColorDeSlide, ViewStyle>,
);

interface Props {
  color: ColorDeSlide;
  /**
   * Without it no tag is drawn, and `vivo` has no effect.
   */
  etiqueta?: string;
  /** A live dot in the tag. */
  vivo?: boolean;
  titulo?: string;
  /** Words set in the serif italic, after the title or before it. */
  enfasis?: string;
  /**
   * Puts the emphasis before the title; it changes nothing when there is no `enfasis`.
   */
  enfasisPrimero?: boolean;
  texto?: string;
  accion?: { texto: string; onPress: () => void };
  /**
   * Without a picture `sobreElArte` is not drawn either, since both share one box.
   */
  arte?: NombreDeIlustracion;
  /** Drawn over the picture. */
  sobreElArte?: ReactNode;
  /** As wide as its parent. */
  ancha?: boolean;
  /**
   * Applied last, so it wins over the height, the face and `ancha`.
   */
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

export function Slide({
  color,
  etiqueta,
  vivo,
  titulo,
  enfasis,
  enfasisPrimero,
  texto,
  accion,
  arte,
  sobreElArte,
  ancha,
  style,
  testID,
}: Props) {
  // The space is needed only between two parts. "Hola" with the emphasis "hoy" gives "Hola " and
  // then the italic, or the italic and then " Hola" when the emphasis goes first; with one part
  // alone no stray space is left at either end.
  const espacio = titulo && enfasis ? ' ' : '';
  const cursiva = !!enfasis && <Text style={e.enfasis}>{enfasis}</Text>;
  return (
    <View
      testID={testID}
      style={[e.carta, { height: cajaConLetras(ALTO) }, CARAS[color], ancha && e.ancha, style]}
    >
      {arte && (
        <View style={e.arte}>
          <Ilustracion nombre={arte} ancho={150} />
          {sobreElArte}
        </View>
      )}
      {!!etiqueta && (
        <View style={e.etiqueta}>
          {vivo && <Vivo color={app.ambar} tamano={7} />}
          <Text numberOfLines={1} style={e.textoDeEtiqueta}>
            {etiqueta}
          </Text>
        </View>
      )}
      <H2 numberOfLines={2} style={[e.titulo, { maxWidth: cajaConLetras(210) }]}>
        {enfasisPrimero && cursiva}
        {enfasisPrimero ? `${espacio}${titulo ?? ''}` : `${titulo ?? ''}${espacio}`}
        {!enfasisPrimero && cursiva}
      </H2>
      {!!texto && (
        <Text numberOfLines={3} style={e.texto}>
          {texto}
        </Text>
      )}
      {accion && (
        <Pressable
          accessibilityRole="button"
          onPress={accion.onPress}
          style={({ pressed }) => [e.accion, pressed && e.hundida]}
        >
          <Text numberOfLines={1} style={e.textoDeAccion}>
            {accion.texto}
          </Text>
        </Pressable>
      )}
    </View>
  );
}

/**
 * The column fits by sum, at the base height: 14 of padding, 26 of tag, 10 of gap, 52 of title, 3
 * of gap and 51 of text end at 156, and the button starts at 216 - 14 - 38 = 164. The title's
 * margin is 10 - 10 = 0 and the text's is 3 - 2 = 1 because the title's padding already supplies
 * the rest. Raising a line height or a line limit uses up the 8 points that are left.
 */
const e = StyleSheet.create({
  carta: {
    width: ANCHO_DE_SLIDE,
    // Two lines of title and three of text just fit above the button.
    paddingHorizontal: 18,
    paddingVertical: 14,
    borderRadius: 28,
    overflow: 'hidden',
  },
  ancha: { width: '100%' },
  arte: { position: 'absolute', right: -10, bottom: -6 },
  etiqueta: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    height: 26,
    paddingHorizontal: 10,
    borderRadius: 13,
    backgroundColor: 'rgba(0,0,0,0.28)',
  },
  textoDeEtiqueta: {
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 12,
    lineHeight: 15,
    color: app.blanco,
    flexShrink: 1,
  },
  titulo: {
    marginTop: 10 - HOLGURA_DEL_TITULO.arriba,
    paddingTop: HOLGURA_DEL_TITULO.arriba,
    paddingBottom: HOLGURA_DEL_TITULO.abajo,
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 22,
    lineHeight: 26,
    letterSpacing: -0.44,
    color: app.blanco,
  },
  enfasis: {
    fontFamily: FAMILIA.serifItalica,
    fontSize: 28,
    lineHeight: 26,
    letterSpacing: -0.28,
  },
  texto: {
    maxWidth: 200,
    marginTop: 3 - HOLGURA_DEL_TITULO.abajo,
    fontFamily: FAMILIA.sans,
    fontSize: 13,
    lineHeight: 17,
    color: 'rgba(255,255,255,0.8)',
  },
  accion: {
    position: 'absolute',
    left: 18,
    bottom: 14,
    height: 38,
    paddingHorizontal: 16,
    borderRadius: 19,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: app.blanco,
  },
  hundida: { opacity: 0.85 },
  textoDeAccion: {
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 14,
    lineHeight: 18,
    color: '#14161A',
  },
});

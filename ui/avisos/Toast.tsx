/*
 * Draws a one-line pill with a small disc, either in the flow of its parent or floating over the
 * screen. Both forms share the same pill, and floating only wraps it in an absolute layer placed
 * below the safe area and header. It has no timer of its own: it shows for as long as it is
 * rendered.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Vidrio } from '../dibujo/Vidrio';
import { FAMILIA } from '../familia';
import type { NombreDeIcono } from '../iconos/trazos';
import { Disco } from '../marcas/Disco';
import { arribaDelCuerpo } from '../marco/orillas';
import { app, type ColorDeDisco, medidas } from '../tokens';

interface Props {
  color?: ColorDeDisco;
  icono?: NombreDeIcono;
  children?: ReactNode;
  /** Pinned under the screen's header, letting every touch through. */
  flota?: boolean;
  /**
   * Goes to the outermost element: the layer when floating, otherwise the pill.
   */
  style?: StyleProp<ViewStyle>;
}

/** Confirms a finished step; the screen draws it for a while. */
export function Toast({ color, icono = 'check', children, flota, style }: Props) {
  const orillas = useSafeAreaInsets();
  const pastilla = (
    <Vidrio
      intensidad={40}
      accessibilityRole="alert"
      accessibilityLiveRegion="polite"
      style={[e.pastilla, !flota && style]}
    >
      <Disco color={color} icono={icono} tamano="xs" grosor="grueso" />
      <Text numberOfLines={1} style={e.texto}>
        {children}
      </Text>
    </Vidrio>
  );
  if (!flota) return pastilla;
  // `top` is measured from the parent, so the parent must begin at the top edge of the screen for
  // the insets to fit. `style` comes last and can override the position.
  return (
    <View style={[e.capa, { top: arribaDelCuerpo(orillas) + 44 + 10 }, style]}>{pastilla}</View>
  );
}

/**
 * The layer spans the width between the margins, so `maxWidth` stops the pill there and longer
 * text is cut to one line.
 */
const e = StyleSheet.create({
  pastilla: {
    alignSelf: 'center',
    maxWidth: '100%',
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingLeft: 8,
    paddingRight: 18,
    borderRadius: 24,
    borderWidth: 1,
    borderColor: app.linea2,
    backgroundColor: 'rgba(40,40,40,0.82)',
    overflow: 'hidden',
  },
  texto: {
    flexShrink: 1,
    fontFamily: FAMILIA.sansMedia,
    fontSize: 14,
    lineHeight: 18,
    color: app.texto,
  },
  capa: {
    position: 'absolute',
    left: medidas.margen,
    right: medidas.margen,
    alignItems: 'center',
    zIndex: 40,
    pointerEvents: 'none',
  },
});

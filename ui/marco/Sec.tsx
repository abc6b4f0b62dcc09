/*
 * Draws a heading on the left of a row and, on the right, either a link with an arrow or whatever
 * node the caller passes. The heading goes through `H2`, so it is announced as a level 2 header in
 * both sizes.
 */
import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { alrededor } from '../controles/alrededor';
import { FAMILIA } from '../familia';
import { Icono } from '../iconos/Icono';
import { app, letra } from '../tokens';
import { H2 } from './textos';

interface Props {
  titulo?: string;
  /** The small upper-case variant. */
  chica?: boolean;
  /** A link on the right; it takes the place of `derecha`. */
  ver?: { texto: string; onPress: () => void };
  /**
   * Not drawn when `ver` is given.
   */
  derecha?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** Heads a section of a screen. */
export function Sec({ titulo, chica, ver, derecha, style }: Props) {
  // `chica` changes the lettering and the margins only. The caller's `style` comes last in the row
  // and can override those margins, for instance for a section at the top of a screen.
  return (
    <View style={[e.fila, chica && e.filaChica, style]}>
      <H2 numberOfLines={1} style={[chica ? letra.seccionChica : letra.seccion, e.titulo]}>
        {titulo}
      </H2>
      {ver ? (
        <Pressable
          accessibilityRole="button"
          {...alrededor(10)}
          onPress={ver.onPress}
          style={({ pressed }) => [e.ver, pressed && e.hundido]}
        >
          <Text numberOfLines={1} style={e.verTexto}>
            {ver.texto}
          </Text>
          <Icono nombre="adelante" tamano={16} color={app.texto2} />
        </Pressable>
      ) : (
        derecha
      )}
    </View>
  );
}

/**
 * A long title gives way and is cut at one line, while the link keeps its full width. `filaChica`
 * follows `fila` in the style list, so its 26 and 10 replace 34 and 12.
 */
const e = StyleSheet.create({
  fila: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    marginTop: 34,
    marginBottom: 12,
  },
  filaChica: { marginTop: 26, marginBottom: 10 },
  titulo: { flexShrink: 1 },
  ver: { flexDirection: 'row', alignItems: 'center', gap: 2, flexShrink: 0 },
  verTexto: { fontFamily: FAMILIA.sansMedia, fontSize: 14, lineHeight: 20, color: app.texto2 },
  hundido: { opacity: 0.7 },
});

/*
 * Draws small pills and the rows that hold them. `Chip` prepares one content and one list of face
 * styles, then puts them in a plain view or in a button, depending on `onPress`. `Chips` lays out
 * its children by wrapping or scrolling and knows nothing of which is chosen: `activo` comes from
 * the caller on each chip, and no state is kept here.
 */
import { type ReactNode, useContext } from 'react';
import {
  Pressable,
  ScrollView,
  type StyleProp,
  StyleSheet,
  Text,
  View,
  type ViewStyle,
} from 'react-native';
import { FAMILIA } from '../familia';
import { EnHoja } from '../hojas/EnHoja';
import { Icono } from '../iconos/Icono';
import type { NombreDeIcono } from '../iconos/trazos';
import { botonElegido } from '../marco/botonElegido';
import { textoDe } from '../marco/textoDe';
import { app, medidas, tabular } from '../tokens';
import { moverConElRaton } from './moverConElRaton';

interface PropsDeChip {
  children?: ReactNode;
  activo?: boolean;
  /** A count after the text; 0 is drawn too. */
  n?: number;
  /** Colour of a small dot before everything else. */
  punto?: string;
  icono?: NombreDeIcono;
  /** Without it the chip is only drawn. */
  onPress?: () => void;
  apagado?: boolean;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
}

export function Chip({
  children,
  activo = false,
  n,
  punto,
  icono,
  onPress,
  apagado = false,
  style,
  accessibilityLabel,
}: PropsDeChip) {
  const tinta = activo ? app.tinta : app.texto2;
  // The plain text of the children, used for the spoken label; children that give no text leave it
  // empty.
  const texto = textoDe(children) ?? '';
  // Later styles win, so the chosen face covers the one for sheets. The context is read here,
  // ahead of the early return, because a hook has to run on every render.
  const cara = [e.chip, useContext(EnHoja) && e.enHoja, activo && e.activo, apagado && e.apagado];
  const contenido = (
    <>
      {!!punto && <View style={[e.punto, { backgroundColor: punto }]} />}
      {icono && <Icono nombre={icono} tamano={15} color={tinta} />}
      <Text numberOfLines={1} style={[e.texto, { color: tinta }]}>
        {children}
      </Text>
      {n != null && <Text style={[e.cuenta, { color: tinta }]}>{n}</Text>}
    </>
  );
  // Without `onPress` the chip has no button role or pressed look, though `activo` and `apagado`
  // still change how it is drawn.
  if (!onPress) return <View style={[cara, style]}>{contenido}</View>;
  // The count joins the label, so "Todas" with `n` at 3 reads "Todas, 3", unless the caller gives
  // a label. The pressed colour is skipped on a chosen chip, which would otherwise lose its light
  // face under dark text.
  return (
    <Pressable
      accessibilityRole="button"
      aria-disabled={apagado}
      {...botonElegido(activo)}
      accessibilityLabel={accessibilityLabel ?? (n != null ? `${texto}, ${n}` : texto)}
      disabled={apagado}
      onPress={onPress}
      style={({ pressed }) => [cara, pressed && !activo && e.hundido, style]}
    >
      {contenido}
    </Pressable>
  );
}

interface PropsDeChips {
  children?: ReactNode;
  /** Wraps onto as many lines as needed instead of scrolling. */
  libre?: boolean;
  /** The scrolling row runs into the screen's side margins. */
  aSangre?: boolean;
  etiqueta?: string;
  style?: StyleProp<ViewStyle>;
}

export function Chips({ children, libre, aSangre = true, etiqueta, style }: PropsDeChips) {
  // Wrapping takes precedence, and `aSangre` then has no effect.
  if (libre) {
    return (
      <View accessibilityLabel={etiqueta} style={[e.libre, style]}>
        {children}
      </View>
    );
  }
  // The negative margin widens the row to the screen's edges and the equal content padding brings
  // the first chip back in line. `baja` comes after the caller's style because a `ScrollView`
  // grows by default and would take the spare height.
  return (
    <ScrollView
      ref={moverConElRaton}
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      accessibilityLabel={etiqueta}
      style={[aSangre && e.sangria, style, e.baja]}
      contentContainerStyle={[e.corrida, aSangre && e.corridaConMargen]}
    >
      {children}
    </ScrollView>
  );
}

/**
 * `sangria` and `corridaConMargen` must use the same measure, or the chips no longer line up with
 * the content around the row.
 */
const e = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    height: 36,
    paddingHorizontal: 14,
    borderRadius: 18,
    backgroundColor: app.s2,
  },
  enHoja: { backgroundColor: app.s4 },
  activo: { backgroundColor: app.texto },
  apagado: { opacity: 0.4 },
  hundido: { backgroundColor: app.s3 },
  punto: { width: 7, height: 7, borderRadius: 4 },
  texto: { fontFamily: FAMILIA.sansMedia, fontSize: 14, lineHeight: 18, flexShrink: 1 },
  cuenta: {
    fontFamily: FAMILIA.sansMedia,
    fontSize: 12,
    lineHeight: 16,
    opacity: 0.65,
    ...tabular,
  },
  libre: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  sangria: { marginHorizontal: -medidas.margen },
  baja: { flexGrow: 0, flexShrink: 0 },
  corrida: { gap: 8, alignItems: 'center' },
  corridaConMargen: { paddingHorizontal: medidas.margen },
});

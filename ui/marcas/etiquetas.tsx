/*
 * Draws two kinds of small tag on the same grey ground and in the same lettering: a compact code
 * and a rounded label that may carry a lock.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { FAMILIA } from '../familia';
import { Icono } from '../iconos/Icono';
import { app, tabular } from '../tokens';

interface Props {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** A short code, such as a document type's two digits. */
export function CodigoDte({ children, style }: Props) {
  // Two digits fit the minimum width, so such codes line up in a column; a longer code widens the
  // box.
  return (
    <View style={[e.codigo, style]}>
      <Text style={[e.letras, tabular]}>{children}</Text>
    </View>
  );
}

/** A small grey tag. */
export function EtqPlan({ children, candado, style }: Props & { candado?: boolean }) {
  // The lock only adds an icon before the text; it changes nothing else about the tag.
  return (
    <View style={[e.etiqueta, style]}>
      {candado && <Icono nombre="candado" tamano={11} color={app.texto2} grosor="grueso" />}
      <Text numberOfLines={1} style={[e.letras, e.abiertas]}>
        {children}
      </Text>
    </View>
  );
}

/**
 * `flexShrink: 0` keeps a label whole when a long text beside it competes for the width.
 */
const e = StyleSheet.create({
  codigo: {
    minWidth: 26,
    height: 20,
    paddingHorizontal: 6,
    borderRadius: 6,
    backgroundColor: app.s3,
    alignItems: 'center',
    justifyContent: 'center',
  },
  etiqueta: {
    flexDirection: 'row',
    alignItems: 'center',
    flexShrink: 0,
    height: 24,
    gap: 4,
    paddingHorizontal: 9,
    borderRadius: 12,
    backgroundColor: app.s3,
  },
  letras: { fontFamily: FAMILIA.sansFuerte, fontSize: 11, lineHeight: 14, color: app.texto2 },
  abiertas: { letterSpacing: 0.2 },
});

/*
 * Draws a status as a filled pill, with an optional live dot and icon before its text, all in one
 * ink. The tone sets ink and ground together; the neutral one takes them from `app` and not from
 * `ESTADO`.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { FAMILIA } from '../familia';
import { Icono } from '../iconos/Icono';
import type { NombreDeIcono } from '../iconos/trazos';
import { app, ESTADO, type TonoDeEstado, tabular } from '../tokens';
import { Vivo } from './Vivo';

interface Props {
  tono?: TonoDeEstado;
  icono?: NombreDeIcono;
  vivo?: boolean;
  /**
   * The radius is half of it, so the ends stay round: 26 gives 13.
   */
  alto?: number;
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/**
 * `vivo` and `icono` do not exclude each other; with both, the dot comes first.
 */
export function Pastilla({ tono = 'nulo', icono, vivo, alto = 26, children, style }: Props) {
  const neutra = tono === 'nulo';
  const tinta = neutra ? app.texto2 : ESTADO[tono].texto;
  return (
    <View
      style={[
        e.pastilla,
        {
          height: alto,
          borderRadius: alto / 2,
          backgroundColor: neutra ? app.s3 : ESTADO[tono].fondo,
        },
        style,
      ]}
    >
      {vivo && <Vivo color={tinta} tamano={7} />}
      {icono && <Icono nombre={icono} tamano={13} color={tinta} grosor="grueso" />}
      <Text numberOfLines={1} style={[e.texto, { color: tinta }]}>
        {children}
      </Text>
    </View>
  );
}

/**
 * `flex-start` keeps the pill as wide as its contents in a column that would stretch it.
 */
const e = StyleSheet.create({
  pastilla: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 10,
  },
  texto: {
    fontFamily: FAMILIA.sansMedia,
    fontSize: 12,
    lineHeight: 15,
    flexShrink: 1,
    ...tabular,
  },
});

/*
 * Draws the marks of a choice, one round and one square, and a pressable row that carries the
 * round one. Nothing here holds the choice: the caller says what is active and changes it in
 * `onPress`. The marks take no press of their own; the row is what screen readers meet, as one
 * radio.
 */
import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { FAMILIA } from '../familia';
import { Icono } from '../iconos/Icono';
import { app } from '../tokens';

/** The round mark; `FilaRadio` and option cards carry the role. */
export function Radio({
  activo,
  tamano = 22,
  color = app.texto3,
}: {
  activo?: boolean;
  tamano?: number;
  /** Of the empty ring. */
  color?: string;
}) {
  // Half the side as radius makes a circle of any size. The dot takes half the ring's size: a ring
  // of 22 has radius 11, its dot is 11 wide with radius 5.5.
  const redondo = (lado: number) => ({ width: lado, height: lado, borderRadius: lado / 2 });
  return (
    <View style={[e.radio, redondo(tamano), { borderColor: activo ? app.menta : color }]}>
      {activo && <View style={[e.punto, redondo(tamano / 2)]} />}
    </View>
  );
}

/**
 * It has neither press nor role, so whoever holds it has to give both.
 */
export function Casilla({ activa }: { activa?: boolean }) {
  return (
    <View style={[e.casilla, activa && e.casillaActiva]}>
      {activa && <Icono nombre="check" tamano={14} color={app.tinta} grosor="grueso" />}
    </View>
  );
}

interface PropsDeFilaRadio {
  titulo: string;
  /**
   * An empty text counts as none: no second line, and the spoken label is the title without a full
   * stop.
   */
  detalle?: string;
  activa?: boolean;
  onPress?: () => void;
  /** A mark at the left; the radio then stands at the right. */
  izquierda?: ReactNode;
  /**
   * Applied last, so it wins over the row's own height, padding and active background.
   */
  style?: StyleProp<ViewStyle>;
}

export function FilaRadio({
  titulo,
  detalle,
  activa = false,
  onPress,
  izquierda,
  style,
}: PropsDeFilaRadio) {
  // Both tests look at the same `izquierda`, so exactly one radio is drawn, at one side or the
  // other. The `!!` turns an empty string or a 0 into false, which draws nothing.
  return (
    <Pressable
      accessibilityRole="radio"
      aria-checked={activa}
      accessibilityLabel={detalle ? `${titulo}. ${detalle}` : titulo}
      onPress={onPress}
      style={[e.fila, !!izquierda && e.filaAlta, activa && e.filaActiva, style]}
    >
      {izquierda || <Radio activo={activa} />}
      <View style={e.textos}>
        <Text style={[e.titulo, !!izquierda && e.tituloAlto]}>{titulo}</Text>
        {!!detalle && <Text style={e.detalle}>{detalle}</Text>}
      </View>
      {!!izquierda && <Radio activo={activa} />}
    </Pressable>
  );
}

/**
 * Row heights are minimums, so text that wraps makes the row grow. One line each of title and
 * detail, 20 + 18, with 8 + 8 of padding comes to 54, just the minimum of the plain row.
 */
const e = StyleSheet.create({
  radio: {
    flexShrink: 0,
    borderWidth: 1.5,
    alignItems: 'center',
    justifyContent: 'center',
  },
  punto: { backgroundColor: app.menta },
  casilla: {
    width: 22,
    height: 22,
    flexShrink: 0,
    borderRadius: 7,
    borderWidth: 1.5,
    borderColor: app.texto3,
    alignItems: 'center',
    justifyContent: 'center',
  },
  casillaActiva: { borderColor: app.menta, backgroundColor: app.menta },
  fila: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 54,
    paddingVertical: 8,
    paddingHorizontal: 14,
    borderRadius: 16,
  },
  filaAlta: { minHeight: 64 },
  filaActiva: { backgroundColor: app.s3 },
  textos: { flex: 1, minWidth: 0 },
  titulo: { fontFamily: FAMILIA.sans, fontSize: 15, lineHeight: 20, color: app.texto },
  tituloAlto: { fontFamily: FAMILIA.sansMedia, fontSize: 16, lineHeight: 21 },
  detalle: { fontFamily: FAMILIA.sans, fontSize: 13, lineHeight: 18, color: app.texto3 },
});

/*
 * Draws a small ticket with a titled head and whatever lines the caller puts inside. The card is
 * laid out first and reports its size; an SVG outline of that size is then drawn behind the
 * content. Content that changes the card's size triggers a new measurement, and the outline
 * follows. The name, line and placeholder pieces are separate components for the caller to
 * combine.
 */
import { type ReactNode, useId, useState } from 'react';
import {
  type DimensionValue,
  type StyleProp,
  StyleSheet,
  Text,
  View,
  type ViewStyle,
} from 'react-native';
import { Defs, LinearGradient, Path, Stop, Svg } from '../dibujo/vector';
import { FAMILIA } from '../familia';
import { tabular } from '../tokens';
import { contornoDeBoleta } from './contornoDeBoleta';
import { Icono } from './Icono';
import { luz, noche, rgba } from './tokens';
import type { NombreDeIcono } from './trazos';

interface Props {
  titulo: string;
  icono?: NombreDeIcono;
  /** `BoletaNombre`, `BoletaLinea` and, for what is still missing, `BoletaVacia`. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** Shows while the person types how it will read on the documents. */
export function Boleta({ titulo, icono = 'recibo', children, style }: Props) {
  // Zero until the first layout, which keeps `Contorno` from being drawn without a size. The
  // outline is positioned absolutely, so drawing it does not resize the card and cannot set off
  // another measurement.
  const [{ width, height }, medir] = useState({ width: 0, height: 0 });
  // The outline is the card's first child, so the head and lines paint over it. The glint belongs
  // to the outer frame and comes after the card, so it lies on top.
  return (
    <View accessibilityRole="summary" style={[e.marco, style]}>
      <View style={e.carta} onLayout={(evento) => medir(evento.nativeEvent.layout)}>
        {width > 0 && <Contorno ancho={width} alto={height} />}
        <View style={e.cabeza}>
          <Icono nombre={icono} tamano={16} color={noche.texto3} />
          <Text style={e.titulo}>{titulo}</Text>
        </View>
        <View style={e.lineas}>{children}</View>
      </View>
      <View style={e.destello} />
    </View>
  );
}

/**
 * Fills the path from `contornoDeBoleta` with a gradient that runs straight down: `x1` equals
 * `x2`, and `y` goes from 0 to 1. It is decoration, hence `aria-hidden`.
 */
function Contorno({ ancho, alto }: { ancho: number; alto: number }) {
  // The fill finds its gradient by id, and in a browser ids are shared by the whole page. A fixed
  // one could make two tickets use the same gradient.
  const id = useId();
  return (
    <Svg width={ancho} height={alto} style={e.contorno} aria-hidden>
      <Defs>
        <LinearGradient id={id} x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0" stopColor="#0E1612" />
          <Stop offset="1" stopColor="#0A100D" />
        </LinearGradient>
      </Defs>
      <Path d={contornoDeBoleta(ancho, alto)} fill={`url(#${id})`} stroke={noche.linea} />
    </Svg>
  );
}

export function BoletaNombre({ children }: { children?: ReactNode }) {
  return <Text style={e.nombre}>{children}</Text>;
}

/** `nuevo` marks what the person has just filled in. */
export function BoletaLinea({ children, nuevo }: { children?: ReactNode; nuevo?: boolean }) {
  return <Text style={[e.linea, nuevo && e.nueva]}>{children}</Text>;
}

/**
 * A faint bar in place of text. Different widths make several of them look like lines of writing.
 */
export function BoletaVacia({ ancho = '70%' }: { ancho?: DimensionValue }) {
  return <View style={[e.vacia, { width: ancho }]} />;
}

/**
 * `destello` turns about its centre, 10 in from the right edge and 9.75 down. At 45 degrees its 30
 * units span about 21 each way. `pointerEvents` lets touches pass through it.
 */
const e = StyleSheet.create({
  marco: { marginTop: 22 },
  carta: { paddingTop: 14, paddingHorizontal: 16, paddingBottom: 16 },
  contorno: { position: 'absolute', top: 0, left: 0 },
  cabeza: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  titulo: {
    flexShrink: 1,
    fontFamily: FAMILIA.sansMedia,
    fontSize: 12,
    lineHeight: 16,
    color: noche.texto3,
  },
  lineas: { marginTop: 12, gap: 7 },
  // Lies along the cut corner.
  destello: {
    position: 'absolute',
    top: 9,
    right: -5,
    width: 30,
    height: 1.5,
    borderRadius: 1,
    backgroundColor: rgba(luz.l0, 0.9),
    boxShadow: `0px 0px 10px ${rgba(luz.l1, 0.8)}`,
    transform: [{ rotate: '45deg' }],
    pointerEvents: 'none',
  },
  nombre: { fontFamily: FAMILIA.sansFuerte, fontSize: 15, lineHeight: 20, color: noche.texto },
  linea: {
    fontFamily: FAMILIA.sans,
    fontSize: 12.5,
    lineHeight: 18,
    color: noche.texto2,
    ...tabular,
  },
  nueva: { color: rgba(luz.l1, 1) },
  vacia: { height: 8, borderRadius: 4, backgroundColor: 'rgba(242,246,243,0.07)' },
});

/*
 * Draws a light receipt sheet and the texts, lines and rules printed on it. Nothing is really cut
 * out of the sheet: the missing corner and the torn edge are shapes painted over it in `fondo`, so
 * they pass for gaps only where that colour matches what lies behind. The printed pieces share the
 * styles at the end and go in as children of `Papel`.
 */
import type { ReactNode } from 'react';
import {
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { degradado } from '../dibujo/degradado';
import { FAMILIA } from '../familia';
import { app, tabular } from '../tokens';
import { papel } from './tintas';

interface PropsDePapel {
  children?: ReactNode;
  /** Length of each leg of the corner cut. */
  chaflan?: number;
  /** What lies behind the sheet: the cut and the notches are painted in it. */
  fondo?: string;
  /** A torn bottom edge. */
  dentado?: boolean;
  /**
   * Goes on the outer frame, which holds the shadow, and not on the padded sheet.
   */
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
}

/**
 * Also the least cut that squares the corner: with a `chaflan` of 10 the corner stays rounded,
 * with the default 26 it doesn't.
 */
const RADIO = 20;
/**
 * Forty notches of 12 make 480 across. On a narrower sheet the surplus is clipped, on a wider one
 * the notches spread out with gaps between them.
 */
const MUESCAS = Array.from({ length: 40 }, (_, i) => i);

/** A sheet of light paper with its top right corner cut off: a receipt on the dark screens. */
export function Papel({
  children,
  chaflan = 26,
  fondo = app.fondo,
  dentado,
  style,
  accessibilityLabel,
}: PropsDePapel) {
  // A square turned by 45 degrees about the corner reaches half its diagonal along both edges. For
  // a cut of 26 the side is about 36.8, and half of its diagonal is 26 again.
  const lado = chaflan * Math.SQRT2;
  // Minus half a side puts the square's centre right on the corner; the sheet's hidden overflow
  // clips what sticks out.
  const corte = { width: lado, height: lado, top: -lado / 2, right: -lado / 2 };
  // The cut comes after the children, so it also covers content that runs into the corner. The
  // notches are a sibling of the sheet, laid over its bottom edge.
  return (
    <View accessibilityLabel={accessibilityLabel} style={[e.marco, style]}>
      <View style={[e.hoja, chaflan >= RADIO && e.cortada, dentado && e.rota]}>
        {children}
        <View aria-hidden style={[e.corte, corte, { backgroundColor: fondo }]} />
      </View>
      {dentado && (
        <View aria-hidden style={e.borde}>
          {MUESCAS.map((i) => (
            <View key={i} style={[e.muesca, { backgroundColor: fondo }]} />
          ))}
        </View>
      )}
    </View>
  );
}

interface PropsDeTexto {
  children?: ReactNode;
  numberOfLines?: number;
  style?: StyleProp<TextStyle>;
}

/**
 * `style` is taken out of the rest so that it adds to the base style; spread along with the others
 * it would replace it.
 */
export function PapelFuerte({ style, ...resto }: PropsDeTexto) {
  return <Text style={[e.fuerte, style]} {...resto} />;
}

export function PapelTexto({ style, ...resto }: PropsDeTexto) {
  return <Text style={[e.texto, style]} {...resto} />;
}

export function PapelSobre({ style, children }: Omit<PropsDeTexto, 'numberOfLines'>) {
  return <Text style={[e.sobre, style]}>{children}</Text>;
}

interface PropsDeRenglon {
  concepto: string;
  monto: string;
  fuerte?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A line of a receipt. The concept may be cut short, the amount never is. */
export function PapelRenglon({ concepto, monto, fuerte, style }: PropsDeRenglon) {
  // Concept and amount share one lettering. The concept takes the width that the amount leaves.
  const letras = fuerte ? e.fuerte : e.texto;
  return (
    <View style={[e.renglon, style]}>
      <Text numberOfLines={2} style={[letras, e.concepto]}>
        {concepto}
      </Text>
      <Text style={letras}>{monto}</Text>
    </View>
  );
}

export function PapelRaya({
  punteada,
  style,
}: {
  punteada?: boolean;
  style?: StyleProp<ViewStyle>;
}) {
  // The dashed rule is a top border because a background, which draws the plain one, can't be
  // dashed.
  return <View style={[punteada ? e.punteada : e.raya, style]} />;
}

/**
 * The torn edge is 7 high and pulled up by 7, so it adds no height. A notch starts at 1 with a
 * radius of 6, which puts its centre at 7: the strip shows its upper half only. Change these
 * numbers together.
 */
const e = StyleSheet.create({
  marco: { borderRadius: RADIO, boxShadow: '0px 30px 40px -18px rgba(0,0,0,0.55)' },
  hoja: {
    padding: 18,
    paddingBottom: 20,
    borderRadius: RADIO,
    overflow: 'hidden',
    ...degradado({ colores: ['#F6FAF7', '#E4ECE7'] }),
  },
  // The cut covers the whole rounding, which would show through as a hairline.
  cortada: { borderTopRightRadius: 0 },
  rota: { paddingBottom: 22, borderBottomLeftRadius: 0, borderBottomRightRadius: 0 },
  corte: { position: 'absolute', transform: [{ rotate: '45deg' }] },
  borde: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    height: 7,
    marginTop: -7,
    overflow: 'hidden',
  },
  muesca: { width: 12, height: 12, marginTop: 1, borderRadius: 6, flexShrink: 0 },
  fuerte: {
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 15,
    lineHeight: 19,
    color: papel.tinta,
    ...tabular,
  },
  texto: {
    fontFamily: FAMILIA.sans,
    fontSize: 12.5,
    lineHeight: 17,
    color: papel.suave,
    ...tabular,
  },
  sobre: {
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 10,
    lineHeight: 13,
    letterSpacing: 0.6,
    textTransform: 'uppercase',
    color: papel.tenue,
  },
  renglon: { flexDirection: 'row', alignItems: 'baseline', gap: 12, paddingVertical: 3 },
  concepto: { flex: 1, minWidth: 0 },
  raya: { height: 1, backgroundColor: papel.raya },
  punteada: { borderTopWidth: 1, borderStyle: 'dashed', borderColor: papel.rayaFuerte },
});

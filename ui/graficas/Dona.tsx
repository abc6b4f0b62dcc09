/*
 * Draws a ring from circles laid over each other: a grey one beneath, then one for each arc that
 * `arcosDe` returns. All share centre, radius and thickness, and a dash pattern lets each coloured
 * one show only its own stretch. The drawing is absolute, so the text is centred over it by the
 * layout.
 */
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { Circle, Svg } from '../dibujo/vector';
import { FAMILIA } from '../familia';
import { app, tabular } from '../tokens';
import { arcosDe, type Tramo } from './arcosDe';

interface Props {
  tramos: readonly Tramo[];
  centro?: { valor: string; etiqueta: string };
  tamano?: number;
  grosor?: number;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
}

/** A ring cut into arcs by weight. */
export function Dona({
  tramos,
  centro,
  tamano = 116,
  grosor = 16,
  style,
  accessibilityLabel,
}: Props) {
  const medio = tamano / 2;
  // A stroke spreads half to each side of its circle: (116 - 16) / 2 = 50, and 8 more reach the
  // box's edge at 58.
  const radio = (tamano - grosor) / 2;
  // The circumference, in the same units as the dashes: about 314.16 for radius 50. A `largo` of
  // 78.54 leaves a gap of 235.62; together they make one turn, so the dash shows once.
  const vuelta = 2 * Math.PI * radio;
  const aro = { cx: medio, cy: medio, r: radio, strokeWidth: grosor, fill: 'none' };
  // The negative offset pushes a dash forward to its `inicio`, and the turn of -90 puts the start
  // at the top instead of the right.
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={accessibilityLabel}
      style={[e.marco, { width: tamano, height: tamano }, style]}
    >
      <Svg width={tamano} height={tamano} style={e.dibujo} aria-hidden>
        <Circle {...aro} stroke={app.s3} />
        {arcosDe(tramos, vuelta).map(({ color, inicio, largo }, i) => (
          <Circle
            key={i}
            {...aro}
            stroke={color}
            strokeDasharray={`${largo} ${vuelta - largo}`}
            strokeDashoffset={-inicio}
            transform={`rotate(-90 ${medio} ${medio})`}
          />
        ))}
      </Svg>
      {centro && (
        <View style={e.centro}>
          <Text numberOfLines={1} style={e.valor}>
            {centro.valor}
          </Text>
          <Text numberOfLines={1} style={e.etiqueta}>
            {centro.etiqueta}
          </Text>
        </View>
      )}
    </View>
  );
}

/**
 * By default the hole is 116 - 32 = 84 wide, and 76 keeps the text inside it. That limit is fixed,
 * so look at it again with another `tamano` or `grosor`.
 */
const e = StyleSheet.create({
  marco: { flexShrink: 0, alignItems: 'center', justifyContent: 'center' },
  dibujo: { position: 'absolute', left: 0, top: 0 },
  centro: { maxWidth: 76, alignItems: 'center' },
  valor: {
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 18,
    lineHeight: 21,
    textAlign: 'center',
    color: app.texto,
    ...tabular,
  },
  etiqueta: {
    fontFamily: FAMILIA.sans,
    fontSize: 11,
    lineHeight: 14,
    textAlign: 'center',
    color: app.texto3,
  },
});

/*
 * Draws an analogue clock face, either fixed at a given time or running. `RelojAnalogico` picks
 * between the two, and both end in `Agujas`, which turns the time into angles. All drawing happens
 * in a box of 44 by 44 with its centre at 22, which the SVG scales to `tamano`.
 */
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { Circle, Line, Svg } from '../dibujo/vector';
import { app } from '../tokens';
import { useAhora } from './useAhora';

interface Props {
  /** Without it the clock runs. */
  hora?: Date | null;
  /**
   * From 100 up the face also gets hour marks, and finer lines.
   */
  tamano?: number;
  /** Of the minute hand. */
  color?: string;
  /**
   * Also sets how often a running clock ticks.
   */
  segundero?: boolean;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
}

export function RelojAnalogico({
  hora,
  tamano = 30,
  color = app.menta,
  segundero = false,
  style,
  accessibilityLabel,
}: Props) {
  const esfera = { tamano, color, segundero };
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={accessibilityLabel}
      style={[{ width: tamano, height: tamano }, style]}
    >
      {hora ? <Agujas hora={hora} {...esfera} /> : <EnVivo {...esfera} />}
    </View>
  );
}

type Esfera = Required<Pick<Props, 'tamano' | 'color' | 'segundero'>>;

/**
 * A component of its own because a hook can't be called conditionally: a clock with a fixed `hora`
 * sets no timer. Without a second hand 15 seconds will do, as the minute hand moves just 1.5
 * degrees in that time.
 */
function EnVivo(esfera: Esfera) {
  return <Agujas hora={useAhora(esfera.segundero ? 1_000 : 15_000)} {...esfera} />;
}

/** Where an angle, clockwise from 12 o'clock, and a distance from the centre meet. */
function punto(grados: number, distancia: number) {
  // Cosine and sine count from 3 o'clock, hence the 90 degrees less; with y growing downwards the
  // turn is clockwise. So 90 degrees at distance 10 gives (32, 22).
  const giro = ((grados - 90) * Math.PI) / 180;
  return [22 + distancia * Math.cos(giro), 22 + distancia * Math.sin(giro)] as const;
}

interface PropsDeRaya {
  grados: number;
  /**
   * Left out, the line starts at the centre, as the hands do; the hour marks start further out.
   */
  de?: number;
  a: number;
  color: string;
  grosor: number;
}

function Raya({ grados, de = 0, a, color, grosor }: PropsDeRaya) {
  const [x1, y1] = punto(grados, de);
  const [x2, y2] = punto(grados, a);
  return (
    <Line
      x1={x1}
      y1={y1}
      x2={x2}
      y2={y2}
      stroke={color}
      strokeWidth={grosor}
      strokeLinecap="round"
    />
  );
}

function Agujas({ hora, tamano, color, segundero }: Esfera & { hora: Date }) {
  const [h, m, s] = [hora.getHours(), hora.getMinutes(), hora.getSeconds()];
  // Widths are in units of the box and grow with the clock, so a large face uses smaller ones.
  const grande = tamano >= 100;
  // The hands creep between marks: at 9:30:00 the hour hand stands at 270 + 15 = 285 degrees and
  // the minute hand at 180. The hub comes last, to cover where they meet.
  return (
    <Svg width={tamano} height={tamano} viewBox="0 0 44 44" aria-hidden>
      <Circle
        cx={22}
        cy={22}
        r={20}
        fill={app.s2}
        stroke={app.linea2}
        strokeWidth={grande ? 0.6 : 1.2}
      />
      {grande &&
        Array.from({ length: 12 }, (_, i) => {
          // The marks at 12, 3, 6 and 9 are longer, thicker and brighter.
          const cuarto = i % 3 === 0;
          return (
            <Raya
              key={i}
              grados={30 * i}
              de={cuarto ? 15.5 : 17}
              a={18.4}
              color={cuarto ? app.texto2 : app.texto3}
              grosor={cuarto ? 0.9 : 0.5}
            />
          );
        })}
      <Raya
        grados={30 * (h % 12) + 0.5 * m}
        a={grande ? 10 : 9.5}
        color={app.texto}
        grosor={grande ? 1.5 : 2.4}
      />
      <Raya
        grados={6 * m + 0.1 * s}
        a={grande ? 15 : 14}
        color={color}
        grosor={grande ? 1.1 : 1.9}
      />
      {segundero && <Raya grados={6 * s} a={16.5} color={app.ambar} grosor={0.45} />}
      <Circle cx={22} cy={22} r={grande ? 1.2 : 1.9} fill={color} />
    </Svg>
  );
}

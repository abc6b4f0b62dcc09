import { memo } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { DibujoDeXml } from './DibujoDeXml';

/** A stored picture: its natural size in drawing units and its SVG document, whose view box has that size. */
export interface Lamina {
  readonly ancho: number;
  readonly alto: number;
  readonly xml: string;
}

interface Props {
  lamina: Lamina;
  /** The height follows from the picture's proportions. */
  ancho: number;
  /** What it shows, for screen readers; without it they skip the picture. */
  descripcion?: string;
  style?: StyleProp<ViewStyle>;
}

/** The one renderer of stored pictures. Touches go through to what lies beneath. */
export const Dibujo = memo(function Dibujo({ lamina, ancho, descripcion, style }: Props) {
  const alto = Math.round((ancho * lamina.alto) / lamina.ancho);
  const voz = descripcion
    ? ({ accessible: true, accessibilityRole: 'image', accessibilityLabel: descripcion } as const)
    : { 'aria-hidden': true };
  return (
    <View style={[{ width: ancho, height: alto, pointerEvents: 'none' }, style]} {...voz}>
      <DibujoDeXml xml={lamina.xml} ancho={ancho} alto={alto} />
    </View>
  );
});

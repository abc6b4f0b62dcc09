import { isValidElement, type ReactNode, useState } from 'react';
import {
  Platform,
  ScrollView,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { aplanar } from '../marco/aplanar';
import { app, medidas } from '../tokens';
import { ANCHO_DE_SLIDE } from './Slide';

const ENTRE_SLIDES = 12;
const PASO = ANCHO_DE_SLIDE + ENTRE_SLIDES;

interface Props {
  children?: ReactNode;
  /** What the whole carousel is, for screen readers. */
  etiqueta?: string;
  style?: StyleProp<ViewStyle>;
}

/** Slides side by side that stop one by one at the screen's margin. */
export function Carrusel({ children, etiqueta, style }: Props) {
  const slides = aplanar(children);
  const [tocado, setTocado] = useState(0);
  if (slides.length === 0) return null;
  // A bounce reaches past the last slide, and slides may go away while the last one is in front.
  const activo = Math.min(Math.max(tocado, 0), slides.length - 1);
  return (
    <View accessibilityLabel={etiqueta} style={style}>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        decelerationRate="fast"
        snapToInterval={PASO}
        snapToAlignment="start"
        scrollEventThrottle={32}
        onScroll={({ nativeEvent }) =>
          setTocado(Math.floor(nativeEvent.contentOffset.x / PASO + 0.5))
        }
        style={[e.corrida, PARADAS]}
        contentContainerStyle={e.contenido}
      >
        {slides.map((slide, i) => (
          <View key={isValidElement(slide) ? slide.key : i} style={PARADA}>
            {slide}
          </View>
        ))}
      </ScrollView>
      {slides.length > 1 && <Puntos cuantos={slides.length} activo={activo} />}
    </View>
  );
}

// Browsers know no snapping interval: each slide says that it is a place to stop.
const enLaWeb = (estilo: object) => (Platform.OS === 'web' ? (estilo as ViewStyle) : undefined);
const PARADAS = enLaWeb({ scrollSnapType: 'x mandatory', scrollPaddingLeft: medidas.margen });
const PARADA = enLaWeb({ scrollSnapAlign: 'start' });

interface PropsDePuntos {
  cuantos: number;
  activo: number;
  style?: StyleProp<ViewStyle>;
}

/** Where a row of pages stands. */
export function Puntos({ cuantos, activo, style }: PropsDePuntos) {
  return (
    <View aria-hidden style={[e.puntos, style]}>
      {Array.from({ length: cuantos }, (_, i) => (
        <View key={i} style={[e.punto, i === activo && e.activo]} />
      ))}
    </View>
  );
}

const e = StyleSheet.create({
  corrida: { flexGrow: 0, marginHorizontal: -medidas.margen },
  contenido: { gap: ENTRE_SLIDES, paddingHorizontal: medidas.margen },
  puntos: { flexDirection: 'row', justifyContent: 'center', gap: 6, marginTop: 12 },
  punto: { width: 6, height: 6, borderRadius: 3, backgroundColor: app.s4 },
  activo: { width: 18, backgroundColor: app.texto },
});

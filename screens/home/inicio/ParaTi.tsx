/*
 * Turns the given slides into cards and reports a press with the whole slide, one card filling the
 * width and any other number going into a carousel.
 */
import { View } from 'react-native';
import { Carrusel, Slide } from '@/ui';
import type { SlideDeInicio } from '../reglas/slidesDeInicio';

interface Props {
  slides: readonly SlideDeInicio[];
  alActuar: (slide: SlideDeInicio) => void;
}

/** What the business should know of; a slide that stands alone takes the whole width. */
export function ParaTi({ slides, alActuar }: Props) {
  const dibujar = (slide: SlideDeInicio, ancha?: boolean) => {
    // The route is taken out so that the spread does not hand it to Slide, and accion, a plain
    // text here, goes back in as an object with its press.
    const { id, accion, ruta: _, ...resto } = slide;
    return (
      <Slide
        key={id}
        ancha={ancha}
        {...resto}
        accion={{ texto: accion, onPress: () => alActuar(slide) }}
      />
    );
  };
  if (slides.length === 1)
    return <View accessibilityLabel="Para ti">{dibujar(slides[0]!, true)}</View>;
  return <Carrusel etiqueta="Para ti">{slides.map((slide) => dibujar(slide))}</Carrusel>;
}

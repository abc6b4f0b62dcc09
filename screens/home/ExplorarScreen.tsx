/*
 * Presents the app's features as highlighted slides and as a list filtered by category, both built
 * from constant tables. Tapping a card goes straight to its screen. Choosing a category fades the
 * list out, swaps the rows while they cannot be seen, and fades it back in.
 */
import { useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import type { PropsDe } from '@/lib/navegacion';
import {
  Bajada,
  Cab,
  Chip,
  Chips,
  Cuerpo,
  Em,
  Fila,
  Grupo,
  Pantalla,
  Sec,
  Slide,
  Titular,
} from '@/ui';
import { animateTo, useAnimatedValue, useFadeIn } from '@/ui/movimiento/animaciones';
import { CATEGORIAS, DESTACADAS, type DestinoDeExplorar } from './explorar/funciones';

/** Everything the app can do, and the way to each. */
export function ExplorarScreen({ navigation }: PropsDe<'Explorar'>) {
  // A position in CATEGORIAS, not a key. It is set only from the index of a rendered chip, so it
  // stays in range; the first render needs the table to have at least one category.
  const [elegida, setElegida] = useState(0);
  const entrada = useFadeIn(500);
  // Opacity of the card list alone, separate from the entrance of the title.
  const opacity = useAnimatedValue(1);
  const ir = (ruta: DestinoDeExplorar) => () => navigation.navigate(ruta);

  // Starting an animation on a value stops the one already running there, whose callback then gets
  // finished as false. Tap chip 1 and then chip 2 within 150 ms: the first callback leaves early,
  // and only chip 2 sets the state.
  const elegir = (categoria: number) =>
    animateTo(opacity, 0, 150).start(({ finished }) => {
      // A later tap has taken over.
      if (!finished) return;
      // Set at zero opacity, before the fade in. The active chip follows the same state, so it
      // changes once the fade out has ended.
      setElegida(categoria);
      animateTo(opacity, 1, 300).start();
    });

  // The rest spreads pass on whatever fields remain in each entry, so a field added to the tables
  // ends up as a prop of Slide or Fila. A card with a vista opens QuintavelaTesmo with it; the
  // others go to their ruta. Routes serve as keys among the slides and titles within a category,
  // so neither may repeat there.
  return (
    <Pantalla>
      <Cuerpo>
        <Cab titulo="Explorar" />
        <Animated.View style={[e.titulo, entrada.animatedStyle]}>
          <Titular>
            Todo lo que <Em>puedes hacer</Em>
          </Titular>
          <Bajada>Toca una tarjeta y te llevamos ahí.</Bajada>
        </Animated.View>
        <View style={e.destacadas}>
          {DESTACADAS.map(({ accion, ruta, ...slide }) => (
            <Slide key={ruta} ancha {...slide} accion={{ texto: accion, onPress: ir(ruta) }} />
          ))}
        </View>
        <Sec titulo="Todo lo que hay" />
        <Chips etiqueta="Categorías">
          {CATEGORIAS.map(({ key, label, tarjetas }, i) => (
            <Chip key={key} n={tarjetas.length} activo={i === elegida} onPress={() => elegir(i)}>
              {label}
            </Chip>
          ))}
        </Chips>
        <Animated.View style={[e.tarjetas, { opacity }]}>
          <Grupo>
            {CATEGORIAS[elegida]!.tarjetas.map(({ title, description, ruta, vista, ...disco }) => (
              <Fila
                key={title}
                {...disco}
                titulo={title}
                detalle={description}
                detalleLibre
                onPress={vista ? () => navigation.navigate('QuintavelaTesmo', { vista }) : ir(ruta)}
              />
            ))}
          </Grupo>
        </Animated.View>
      </Cuerpo>
    </Pantalla>
  );
}

const e = StyleSheet.create({
  titulo: { marginTop: 22, gap: 8 },
  destacadas: { marginTop: 20, gap: 12 },
  // Room for four cards: a shorter list would pull the chips from under the finger.
  tarjetas: { marginTop: 14, minHeight: 360 },
});

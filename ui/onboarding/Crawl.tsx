/*
 * Shows groups of phrases as single lines that each run the same looped movement, set apart by
 * their own phase. recorridoDe turns the groups into lines and a movement, and bucle prepares that
 * movement for the Bucle around each line. With reduced motion the loops don't run.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { FAMILIA } from '../familia';
import { Bucle, bucle } from '../movimiento/Bucle';
import { useMovimientoReducido } from '../movimiento/useMovimientoReducido';
import { FRASES_DEL_CRAWL } from './frases';
import { ALTO, RENGLON, recorridoDe } from './perspectiva';
import { noche } from './tokens';

interface Props {
  grupos?: readonly (readonly string[])[];
}

/** Phrases on a plane that leans back: they crawl up and away without end. */
export function Crawl({ grupos = FRASES_DEL_CRAWL }: Props) {
  const reducido = useMovimientoReducido();
  // 19 holds until the first layout; then the width decides, between 16 and 19. A width of 320
  // gives 320 / 17.6 = 18.18, so 18.
  const [fontSize, setFontSize] = useState(19);
  // Rebuilt only when grupos changes identity, so a caller should pass a stable array rather than
  // a new literal on each render.
  const { renglones, movimiento } = useMemo(() => {
    const { renglones, movimiento } = recorridoDe(grupos);
    return { renglones, movimiento: bucle(movimiento) };
  }, [grupos]);
  // Screen readers get all the phrases as one label, because the moving lines are hidden from
  // them.
  return (
    <View
      accessible
      accessibilityLabel={grupos.flat().join(' ')}
      onLayout={({ nativeEvent: { layout } }) =>
        setFontSize(Math.min(19, Math.max(16, Math.floor(layout.width / 17.6))))
      }
      style={e.ventana}
    >
      <View aria-hidden style={StyleSheet.absoluteFill}>
        {renglones.map(({ texto, fase }, i) => (
          // A new one when the setting changes: the still lines stand where the crawl begins.
          <Bucle
            key={`${i}${reducido}`}
            de={movimiento}
            fase={fase}
            corre={!reducido}
            style={e.renglon}
          >
            <Text numberOfLines={1} style={[e.texto, { fontSize }]}>
              {texto}
            </Text>
          </Bucle>
        ))}
      </View>
    </View>
  );
}

const e = StyleSheet.create({
  ventana: { height: ALTO, marginTop: 26, overflow: 'hidden' },
  renglon: { position: 'absolute', top: 0, left: 0, right: 0, height: RENGLON },
  texto: {
    textAlign: 'center',
    fontFamily: FAMILIA.sansMedia,
    lineHeight: RENGLON,
    letterSpacing: -0.1,
    color: noche.texto,
  },
});

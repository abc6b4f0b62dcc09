/*
 * Draws the brand over the whole screen and fades everything out once useArranque hands over a
 * destination. The attempts and their timing live in that hook; here its intento and sinSenal only
 * decide what the panel shows, and the panel's buttons lead back to it. Two animated values bring
 * in the seal and the name, and a third is the opacity of the whole view. Leaving has a fixed
 * order: fade, replace the route, then tell what is missing.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, useWindowDimensions, View } from 'react-native';
import { primerCuadro } from '@/lib/device/primerCuadro';
import { showAlert } from '@/lib/device/showAlert';
import { marcaEnLaPagina, quitarMarcaDeLaPagina } from '@/lib/device/splashNativo';
import type { PropsDe } from '@/lib/navegacion';
import { FAMILIA } from '@/ui/familia';
import { useAnimatedValue } from '@/ui/movimiento/animaciones';
import { nativo } from '@/ui/movimiento/nativo';
import { Luz } from '@/ui/onboarding/Luz';
import { Sello } from '@/ui/onboarding/Sello';
import { noche } from '@/ui/onboarding/tokens';
import { PanelSinSenal } from './PanelSinSenal';
import { SALIDA_MS } from './tiempos';
import { useArranque } from './useArranque';

const SUAVE = Easing.bezier(0.16, 1, 0.3, 1);

/**
 * Animates from whatever the value holds now, so one that begins at 1 stays where it is and the
 * brand doesn't move.
 */
const entrar = (valor: Animated.Value, duration: number, delay = 0) =>
  Animated.timing(valor, { toValue: 1, duration, delay, easing: SUAVE, useNativeDriver: nativo });

/** The brand, while the app finds out which screen comes first. */
export function SplashScreen({ navigation }: PropsDe<'Splash'>) {
  // The light is placed from the centre of the window: at 390 by 844 its left is 195 - 676 = -481
  // and its top 422 - 350 = 72.
  const { width, height } = useWindowDimensions();
  // What the page already shows doesn't enter a second time, a little lower.
  const [inicio] = useState(() => (marcaEnLaPagina() ? 1 : 0));
  const logo = useAnimatedValue(inicio);
  const nombre = useAnimatedValue(inicio);
  const todo = useAnimatedValue(1);
  // The page's brand has no light behind it either: it comes on after the first frame.
  const [conLuz, setConLuz] = useState(inicio === 0);

  useEffect(() => {
    // The initial state reads the page's brand during the first render, and effects run after it.
    // Removed any sooner, the brand would no longer be there to be found, and the entrance would
    // play twice.
    quitarMarcaDeLaPagina();
    primerCuadro().then(() => setConLuz(true));
    // The seal is in after 700 ms and the name after 500 + 800 = 1,300, well within the 3,000 that
    // the first attempt holds the brand.
    Animated.parallel([entrar(logo, 700), entrar(nombre, 800, 500)]).start();
  }, [logo, nombre]);

  const { intento, sinSenal, reintentar, seguirSinConexion } = useArranque(({ destino, falta }) => {
    Animated.timing(todo, {
      toValue: 0,
      duration: SALIDA_MS,
      easing: Easing.out(Easing.quad),
      useNativeDriver: nativo,
    }).start();
    // Waits as long as the fade lasts, so the route changes once the screen is transparent. The
    // notice comes 1,000 ms after that, about 1,450 after the fade began, when the next screen is
    // already up.
    setTimeout(() => {
      // Replaces instead of pushing, so that going back doesn't land on the splash.
      navigation.replace(destino);
      if (falta)
        setTimeout(
          () =>
            showAlert('Completa tu perfil', `Para usar QUINTAVELA necesitas: ${falta.join(', ')}`, [
              { text: 'Continuar' },
            ]),
          1_000,
        );
    }, SALIDA_MS);
  });

  // intento starts at 0, so the line with the support address appears from the fourth attempt on.
  return (
    <Animated.View style={[e.fondo, { opacity: todo }]}>
      {conLuz && (
        <Luz izquierda={width / 2 - 676} arriba={height / 2 - 350} corrimiento={-30} enciende />
      )}
      <View accessible accessibilityLabel="Quintavela" style={e.marca}>
        <Animated.View
          style={{
            opacity: logo,
            transform: [
              { scale: logo.interpolate({ inputRange: [0, 1], outputRange: [0.92, 1] }) },
            ],
          }}
        >
          <Sello tamano={104} />
        </Animated.View>
        <Animated.Text
          style={[
            e.nombre,
            {
              opacity: nombre,
              transform: [
                { translateY: nombre.interpolate({ inputRange: [0, 1], outputRange: [10, 0] }) },
              ],
            },
          ]}
        >
          Quintavela
        </Animated.Text>
      </View>
      {sinSenal && (
        <PanelSinSenal
          conAyuda={intento >= 3}
          alReintentar={reintentar}
          alSeguir={seguirSinConexion}
        />
      )}
    </Animated.View>
  );
}

const e = StyleSheet.create({
  fondo: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    backgroundColor: noche.fondo,
  },
  marca: { alignItems: 'center', gap: 22 },
  nombre: {
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 22,
    letterSpacing: -0.44,
    color: noche.texto,
  },
});

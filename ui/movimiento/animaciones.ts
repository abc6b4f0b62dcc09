/*
 * Each entrance or loop hook creates its animated values, passes `useAlMostrar` a function that
 * builds the animation, and returns the values with an `animatedStyle` for an `Animated` view.
 * `animateTo` and `springTo` work on a value the caller owns and leave starting it to the caller.
 * The shared `nativo` decides whether the native driver may be used.
 */
import { useEffect, useRef } from 'react';
import { Animated, Easing } from 'react-native';
import { nativo } from './nativo';

/*
 * Entrances, pulses and shimmer for screens. Each reads its arguments at the first drawing only,
 * and moves whatever the reduce-motion setting is.
 */
const SUAVE = Easing.inOut(Easing.ease);

/**
 * The value is created once and the same object returned on each later render, so a running
 * animation keeps its target; a changed `inicio` has no effect.
 */
export function useAnimatedValue(inicio: number): Animated.Value {
  const valor = useRef<Animated.Value>(null);
  valor.current ??= new Animated.Value(inicio);
  return valor.current;
}

/** Starts the animation when the component is first shown; a loop is stopped when it goes away. */
function useAlMostrar(animacion: () => Animated.CompositeAnimation, esBucle = false) {
  // Keeps the first render's function; those from later renders are ignored.
  const primera = useRef(animacion);
  useEffect(() => {
    const enMarcha = primera.current();
    enMarcha.start();
    // An animation that ends by itself is left to finish; a loop would otherwise go on after the
    // component is gone.
    return esBucle ? () => enMarcha.stop() : undefined;
  }, [esBucle]);
}

const tiempo = (
  valor: Animated.Value,
  toValue: number,
  duration: number,
  delay = 0,
  easing = SUAVE,
) => Animated.timing(valor, { toValue, duration, delay, easing, useNativeDriver: nativo });

/**
 * `espera` comes before `duracion`: 600 with a wait of 200 ends after 800 ms.
 */
export function useFadeIn(duracion = 600, espera = 0) {
  const opacity = useAnimatedValue(0);
  useAlMostrar(() => tiempo(opacity, 1, duracion, espera));
  return { opacity, animatedStyle: { opacity } };
}

/**
 * `duracion` governs the fade only; the spring settles in its own time. A positive `distancia`
 * starts below the final place. Damping 20 is just over the critical 2·√90 ≈ 19, so the view
 * doesn't overshoot.
 */
export function useSlideUp(duracion = 600, espera = 0, distancia = 30) {
  const opacity = useAnimatedValue(0);
  const translateY = useAnimatedValue(distancia);
  useAlMostrar(() =>
    Animated.parallel([
      tiempo(opacity, 1, duracion, espera),
      Animated.spring(translateY, {
        toValue: 0,
        damping: 20,
        stiffness: 90,
        mass: 1,
        delay: espera,
        useNativeDriver: nativo,
      }),
    ]),
  );
  return { opacity, translateY, animatedStyle: { opacity, transform: [{ translateY }] } };
}

/**
 * `duracion` is one way, so a full beat takes twice as long, 2000 ms by default. Ending at
 * `reposo` lets the loop repeat without a jump.
 */
export function usePulse(reposo = 1, cima = 1.1, duracion = 1000) {
  const scale = useAnimatedValue(reposo);
  useAlMostrar(
    () =>
      Animated.loop(
        Animated.sequence([tiempo(scale, cima, duracion), tiempo(scale, reposo, duracion)]),
      ),
    true,
  );
  return { scale, animatedStyle: { transform: [{ scale }] } };
}

/**
 * The fade takes half of `duracion`, 200 ms by default. Damping 15 is below the critical 2·√100 =
 * 20, so the scale passes 1 slightly before it settles.
 */
export function useScaleIn(duracion = 400, espera = 0) {
  const scale = useAnimatedValue(0);
  const opacity = useAnimatedValue(0);
  useAlMostrar(() =>
    Animated.parallel([
      Animated.spring(scale, {
        toValue: 1,
        damping: 15,
        stiffness: 100,
        mass: 1,
        delay: espera,
        useNativeDriver: nativo,
      }),
      tiempo(opacity, 1, duracion / 2, espera),
    ]),
  );
  return { scale, opacity, animatedStyle: { opacity, transform: [{ scale }] } };
}

/**
 * Runs at an even speed, by default 600 units in 2000 ms, then jumps back to `desde` for the next
 * pass.
 */
export function useShimmer(desde = -300, hasta = 300, duracion = 2000) {
  const translateX = useAnimatedValue(desde);
  useAlMostrar(() => Animated.loop(tiempo(translateX, hasta, duracion, 0, Easing.linear)), true);
  return { translateX, animatedStyle: { transform: [{ translateX }] } };
}

/** A timed animation, not yet started. */
export function animateTo(
  valor: Animated.Value,
  toValue: number,
  duration = 300,
  enElConductor = true,
) {
  // Pass `false` for `enElConductor` when the value drives something the native driver can't
  // animate, such as a width. A value once moved to the native driver can't be animated from
  // JavaScript afterwards, so use the same choice for it throughout.
  return Animated.timing(valor, {
    toValue,
    duration,
    easing: SUAVE,
    useNativeDriver: enElConductor && nativo,
  });
}

/** A spring, not yet started. */
export function springTo(
  valor: Animated.Value,
  toValue: number,
  { damping = 20, stiffness = 90 }: { damping?: number; stiffness?: number } = {},
  enElConductor = true,
) {
  // The default damping and stiffness are those of `useSlideUp`.
  return Animated.spring(valor, {
    toValue,
    damping,
    stiffness,
    mass: 1,
    useNativeDriver: enElConductor && nativo,
  });
}

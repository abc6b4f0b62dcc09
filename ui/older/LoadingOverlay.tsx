/*
 * Dims the parent and shows a spinner with a message while `visible` is true. One effect follows
 * `visible`: it fades the layer and, in browsers, moves the focus onto it.
 */
import { useEffect, useRef } from 'react';
import { Animated, StyleSheet, Text, View } from 'react-native';
import { FAMILIA } from '../familia';
import { useBotonAtras } from '../hojas/useBotonAtras';
import { sinContorno } from '../marco/sinContorno';
import { animateTo, useAnimatedValue } from '../movimiento/animaciones';
import { nativo } from '../movimiento/nativo';
import { app } from '../tokens';
import { Spinner } from './Spinner';
import { cubrirTodo } from './tokens';

/**
 * Handed to `useBotonAtras` so that a press of the back button has no effect here.
 */
const nada = () => {};

/**
 * Covers its parent while something runs that nobody may interrupt or start again: it takes every
 * touch and the back button.
 */
export function LoadingOverlay({
  visible,
  message = 'Cargando...',
}: {
  visible: boolean;
  message?: string;
}) {
  const opacity = useAnimatedValue(0);
  const capa = useRef<View>(null);
  useBotonAtras(visible, nada);
  useEffect(() => {
    animateTo(opacity, visible ? 1 : 0, 200).start();
    // In a browser the pressed button would keep the keyboard.
    if (visible && !nativo) capa.current?.focus();
  }, [visible, opacity]);
  // Stays below the hooks, which must run on every render. Hiding unmounts the layer at once; the
  // animation back to 0 still runs, so the next showing can fade in again.
  if (!visible) return null;
  // `tabIndex` -1 lets the effect focus the layer in a browser without making it a stop for the
  // Tab key.
  return (
    <Animated.View
      ref={capa}
      tabIndex={-1}
      aria-modal
      accessibilityLiveRegion="polite"
      style={[e.capa, { opacity }]}
    >
      <View style={e.columna}>
        <View style={e.aro}>
          <Spinner />
        </View>
        <Text style={e.texto}>{message}</Text>
      </View>
    </Animated.View>
  );
}

const e = StyleSheet.create({
  capa: {
    ...cubrirTodo,
    ...sinContorno,
    zIndex: 9999,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.7)',
  },
  columna: { alignItems: 'center', padding: 16 },
  aro: { marginBottom: 12 },
  texto: { fontFamily: FAMILIA.sansMedia, fontSize: 16, color: app.texto, textAlign: 'center' },
});

import { useState } from 'react';
import { PanResponder, Platform, type ViewStyle } from 'react-native';
import { useEstable } from '@/lib/hooks/useEstable';
import type { Punto } from '../reglas/geometria';

/** Keeps a browser from scrolling the page, or selecting text, under a drag. */
export const ARRASTRABLE = (
  Platform.OS === 'web' ? { touchAction: 'none', userSelect: 'none', cursor: 'grab' } : {}
) as ViewStyle;

interface Arrastre {
  /** Takes the touch as it begins, and keeps it; otherwise only once it has moved `holgura` points. */
  alInstante?: boolean;
  holgura: number;
  alTomar?: () => void;
  alMover: (paso: Punto) => void;
  /** Null when the touch never moved, or the platform took it away. */
  alSoltar: (paso: Punto | null) => void;
}

/** The handlers of a drag. They are made once, and always call the newest callbacks. */
export function useArrastre(arrastre: Arrastre) {
  const actual = useEstable(() => arrastre);
  return useState(() => {
    const { alInstante = false, holgura } = arrastre;
    let paso: Punto | null = null;
    return PanResponder.create({
      onStartShouldSetPanResponderCapture: () => alInstante,
      onMoveShouldSetPanResponder: (_, { dx, dy }) =>
        Math.abs(dx) > holgura || Math.abs(dy) > holgura,
      onPanResponderTerminationRequest: () => !alInstante,
      onPanResponderGrant: () => {
        paso = null;
        actual().alTomar?.();
      },
      onPanResponderMove: (_, { dx, dy }) => {
        paso = { x: dx, y: dy };
        actual().alMover(paso);
      },
      onPanResponderRelease: () => actual().alSoltar(paso),
      onPanResponderTerminate: () => actual().alSoltar(null),
    }).panHandlers;
  })[0];
}

import type { Metrics } from 'react-native-safe-area-context';

/** Without any, nothing is drawn until the page has been measured. The splash keeps clear of no edge. */
export const medidasIniciales: Metrics = {
  insets: { top: 0, right: 0, bottom: 0, left: 0 },
  frame: { x: 0, y: 0, width: window.innerWidth, height: window.innerHeight },
};

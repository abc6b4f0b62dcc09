import { Platform, type PressableProps } from 'react-native';

/**
 * Lets a small button take touches from around it. Browsers don't know `hitSlop`: there the page's
 * own style (public/index.html) reaches as far.
 */
export const alrededor = (puntos: 6 | 8 | 10 | 12) =>
  (Platform.OS === 'web' ? { dataSet: { alrededor: puntos } } : { hitSlop: puntos }) as Pick<
    PressableProps,
    'hitSlop'
  >;

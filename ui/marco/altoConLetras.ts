import { PixelRatio } from 'react-native';

/** Larger letters need taller boxes. */
export const altoConLetras = (alto: number): number =>
  Math.round(alto * Math.max(1, PixelRatio.getFontScale()));

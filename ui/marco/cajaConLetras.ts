import { PixelRatio } from 'react-native';

/** Larger letters need larger boxes. */
export const cajaConLetras = (medida: number): number =>
  Math.round(medida * Math.max(1, PixelRatio.getFontScale()));

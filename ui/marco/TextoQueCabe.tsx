import { PixelRatio, Text, type TextProps } from 'react-native';

/**
 * One line that becomes smaller, down to `minimo` of its usual size, before it is cut off: figures, above all.
 * Somebody's larger letters give way too.
 */
export function TextoQueCabe({ minimo = 0.7, ...props }: TextProps & { minimo?: number }) {
  const escala = minimo / Math.max(1, PixelRatio.getFontScale());
  return <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={escala} {...props} />;
}

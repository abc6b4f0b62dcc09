import { Text, type TextProps } from 'react-native';

/** One line that becomes smaller, down to `minimo` of its size, before it is cut off: figures, above all. */
export function TextoQueCabe({ minimo = 0.7, ...props }: TextProps & { minimo?: number }) {
  return <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={minimo} {...props} />;
}

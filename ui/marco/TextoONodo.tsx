import { Text, type TextProps } from 'react-native';
import { textoDe } from './textoDe';

/** Text takes the given style; any other node is drawn as it is. A bare text in a view would end the phone app. */
export function TextoONodo({ children, ...props }: TextProps) {
  const texto = textoDe(children);
  return texto === null ? children : <Text {...props}>{texto}</Text>;
}

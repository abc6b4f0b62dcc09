import type { ComponentType } from 'react';
import { Text, type TextProps } from 'react-native';
import { hayTextoSuelto } from './textoDe';

/**
 * Text takes the given style, also where other nodes stand in it; anything else is drawn as it is.
 * A bare text in a view would end the phone app.
 */
export function TextoONodo({
  children,
  como: Texto = Text,
  ...props
}: TextProps & { como?: ComponentType<TextProps> }) {
  return hayTextoSuelto(children) ? <Texto {...props}>{children}</Texto> : children;
}

import type { ReactNode } from 'react';
import { type StyleProp, Text, type TextStyle } from 'react-native';
import { FAMILIA } from '../familia';
import { app, letra } from '../tokens';

interface Props {
  children?: ReactNode;
  style?: StyleProp<TextStyle>;
  numberOfLines?: number;
}

function texto(estilo: TextStyle, accessibilityRole?: 'header') {
  return function Texto({ style, ...resto }: Props) {
    return <Text accessibilityRole={accessibilityRole} style={[estilo, style]} {...resto} />;
  };
}

export const H1 = texto(letra.h1, 'header');
export const H2 = texto(letra.h2, 'header');
/** The large serif headline, as a rule with one word in `Em`. */
export const Titular = texto(letra.titular, 'header');
export const Bajada = texto(letra.bajada);
export const Chico = texto(letra.chico);
export const Sobre = texto(letra.sobre);

/** Inside another text: keep its size, change the face. */
export const Em = texto({ fontFamily: FAMILIA.serifItalica });
export const Fuerte = texto({ fontFamily: FAMILIA.sansFuerte, color: app.texto });

import type { ReactNode } from 'react';
import { type StyleProp, Text, type TextStyle } from 'react-native';
import { FAMILIA } from '../familia';
import { app, letra } from '../tokens';

interface Props {
  children?: ReactNode;
  style?: StyleProp<TextStyle>;
  numberOfLines?: number;
}

/** A text component with a look; the caller's style comes last. */
export function texto(
  estilo: TextStyle,
  rol?: { accessibilityRole: 'header'; 'aria-level'?: number },
) {
  return function Texto({ style, ...resto }: Props) {
    return <Text {...rol} style={[estilo, style]} {...resto} />;
  };
}

/** The help line under a field; `tono` tells how things stand. */
export function ayuda<Tono extends string>(estilo: TextStyle, tonos: Record<Tono, string>) {
  return function Ayuda({ tono, style, ...resto }: Props & { tono?: Tono | null }) {
    return <Text style={[estilo, !!tono && { color: tonos[tono] }, style]} {...resto} />;
  };
}

export const H1 = texto(letra.h1, { accessibilityRole: 'header' });
export const H2 = texto(letra.h2, { accessibilityRole: 'header', 'aria-level': 2 });
/** The large serif headline, as a rule with one word in `Em`. */
export const Titular = texto(letra.titular, { accessibilityRole: 'header' });
export const Bajada = texto(letra.bajada);
export const Chico = texto(letra.chico);
export const Sobre = texto(letra.sobre);

/** Inside another text: keep its size, change the face. */
export const Em = texto({ fontFamily: FAMILIA.serifItalica });
export const Fuerte = texto({ fontFamily: FAMILIA.sansFuerte, color: app.texto });

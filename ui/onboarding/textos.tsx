import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native';
import { FAMILIA } from '../familia';
import { texto } from '../marco/textos';
import { noche, tipo } from './tokens';

export const Titulo = texto({ ...tipo.titulo, marginTop: 34 }, { accessibilityRole: 'header' });
export const Bajada = texto({ ...tipo.bajada, marginTop: 10 });
/** Inside another text, whose size it keeps. */
export const Fuerte = texto({ fontFamily: FAMILIA.sansFuerte, color: noche.texto });
/** The name over a group of controls. */
export const Etiqueta = texto({ ...tipo.etiqueta, marginBottom: 8, marginLeft: 2 });

const TONOS = { ok: noche.verde, mal: noche.error, aviso: noche.aviso };

interface PropsDeAyuda {
  children?: ReactNode;
  tono?: keyof typeof TONOS | null;
  style?: StyleProp<TextStyle>;
}

/** The help line under a field. */
export function Ayuda({ children, tono, style }: PropsDeAyuda) {
  return (
    <Text style={[tipo.ayuda, e.ayuda, !!tono && { color: TONOS[tono] }, style]}>{children}</Text>
  );
}

/** A link inside a running text. */
export function Enlace({ children, onPress }: { children?: ReactNode; onPress?: () => void }) {
  return (
    <Text accessibilityRole="link" onPress={onPress} style={e.enlace}>
      {children}
    </Text>
  );
}

const e = StyleSheet.create({
  ayuda: { marginTop: 8, marginHorizontal: 2 },
  enlace: {
    color: noche.texto,
    textDecorationLine: 'underline',
    textDecorationColor: 'rgba(75,227,138,0.55)',
  },
});

/*
 * Makes the kit's text components by handing styles from `tipo` to the shared `texto` and `ayuda`
 * builders, adding only the margins that place them.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';
import { FAMILIA } from '../familia';
import { ayuda, texto } from '../marco/textos';
import { noche, tipo } from './tokens';

export const Titulo = texto({ ...tipo.titulo, marginTop: 34 }, { accessibilityRole: 'header' });
export const Bajada = texto({ ...tipo.bajada, marginTop: 10 });
/** Inside another text, whose size it keeps. */
export const Fuerte = texto({ fontFamily: FAMILIA.sansFuerte, color: noche.texto });
/** The name over a group of controls. */
export const Etiqueta = texto({ ...tipo.etiqueta, marginBottom: 8, marginLeft: 2 });

/**
 * The base style is grey; the second argument gives a colour for each state.
 */
export const Ayuda = ayuda(
  { ...tipo.ayuda, marginTop: 8, marginHorizontal: 2 },
  { ok: noche.verde, mal: noche.error, aviso: noche.aviso },
);

/** A link inside a running text. */
export function Enlace({ children, onPress }: { children?: ReactNode; onPress?: () => void }) {
  // Sets no font or size, so a link nested in another `Text` takes both from it.
  return (
    <Text accessibilityRole="link" onPress={onPress} style={e.enlace}>
      {children}
    </Text>
  );
}

const e = StyleSheet.create({
  enlace: {
    color: noche.texto,
    textDecorationLine: 'underline',
    textDecorationColor: 'rgba(75,227,138,0.55)',
  },
});

/*
 * Lays out an onboarding screen: a dark ground with the light behind, a body that scrolls or stays
 * fixed, and a footer for buttons. Pantalla picks the light's preset by name, while Cuerpo and Pie
 * share one centred column, so their edges line up on wide screens. Cuerpo handles the top inset
 * and Pie the bottom one.
 */
import type { ReactNode, Ref } from 'react';
import {
  ScrollView,
  type ScrollViewProps,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { arribaDelCuerpo } from '../marco/orillas';
import { medidas } from '../tokens';
import { Luz, type PropsDeLuz } from './Luz';
import { medida, noche } from './tokens';

/** Where the beam crosses the screen, and how strongly it shines. */
const LUCES = {
  paso: { izquierda: -390, arriba: -220, variante: 'paso' },
  plena: { izquierda: -432, arriba: -204, variante: 'plena' },
  bienvenida: {
    izquierda: -435,
    arriba: -175,
    variante: 'plena',
    energia: true,
    reflejo: { derecha: -170, arriba: 420 },
  },
  acceso: { izquierda: -390, arriba: -220, variante: 'paso', energia: true },
} as const satisfies Record<string, PropsDeLuz>;

interface PropsDePantalla {
  luz?: keyof typeof LUCES | 'ninguna';
  children?: ReactNode;
}

/** The ground of a sign-in or sign-up screen: holds a `Cuerpo` and, after it, perhaps a `Pie`. */
export function Pantalla({ luz = 'paso', children }: PropsDePantalla) {
  // The light comes first and has zIndex 0; body and footer have zIndex 1 and stay above it.
  return (
    <View style={e.pantalla}>
      {luz !== 'ninguna' && <Luz {...LUCES[luz]} />}
      {children}
    </View>
  );
}

interface PropsDeCuerpo extends Omit<ScrollViewProps, 'style' | 'contentContainerStyle'> {
  /** Fills the space without scrolling. */
  fijo?: boolean;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<ScrollView>;
}

export function Cuerpo({ children, fijo, style, ref, ...resto }: PropsDeCuerpo) {
  const paddingTop = arribaDelCuerpo(useSafeAreaInsets());
  // The fixed form is a plain view, so ref and the scroll props have no effect on it.
  if (fijo) return <View style={[e.columna, e.llena, { paddingTop }, style]}>{children}</View>;
  // The first two props are defaults that resto may override. With "handled", a button reacts to
  // the first tap while the keyboard is open, instead of that tap only closing it.
  return (
    <ScrollView
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      {...resto}
      ref={ref}
      style={[e.llena, e.encima]}
      contentContainerStyle={[e.columna, e.corrida, { paddingTop }, style]}
    >
      {children}
    </ScrollView>
  );
}

/** The buttons of a step, below the scrolling body. */
export function Pie({ children, style }: { children?: ReactNode; style?: StyleProp<ViewStyle> }) {
  // The larger of the two, not their sum: an inset of 34 gives 34, and no inset gives 20.
  const paddingBottom = Math.max(useSafeAreaInsets().bottom, 20);
  return <View style={[e.columna, e.pie, { paddingBottom }, style]}>{children}</View>;
}

/**
 * flexGrow lets short content fill the height of the scroll view, while longer content still
 * scrolls.
 */
const e = StyleSheet.create({
  pantalla: { flex: 1, backgroundColor: noche.fondo, overflow: 'hidden' },
  encima: { zIndex: 1 },
  columna: {
    zIndex: 1,
    width: '100%',
    maxWidth: medidas.columna,
    alignSelf: 'center',
    paddingHorizontal: medida.margen,
  },
  llena: { flex: 1 },
  corrida: { flexGrow: 1, paddingBottom: 16 },
  pie: { paddingTop: 12, gap: 10 },
});

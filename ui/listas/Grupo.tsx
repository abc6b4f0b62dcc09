import { createContext, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { app, medidas } from '../tokens';
import { separar } from './separar';

interface Props {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** Rows anywhere below a `Lista` have no side padding. */
export const EnLista = createContext(false);

/** A card that holds rows, with a hairline between them that begins where their text does. */
export function Grupo({
  children,
  sangria = 70,
  sinRayas,
  style,
}: Props & { sangria?: number; sinRayas?: boolean }) {
  return (
    <View style={[e.cara, style]}>
      {sinRayas ? children : separar(children, { marginLeft: sangria, marginRight: 16 })}
    </View>
  );
}

/** The same rows without a card, their contents at the list's own edges. */
export function Lista({ children, sangria = 54, style }: Props & { sangria?: number }) {
  return (
    <EnLista value={true}>
      <View style={style}>{separar(children, { marginLeft: sangria })}</View>
    </EnLista>
  );
}

export function Carta({ children, style }: Props) {
  return <View style={[e.cara, e.carta, style]}>{children}</View>;
}

export function Raya({ fuerte, style }: { fuerte?: boolean; style?: StyleProp<ViewStyle> }) {
  return <View style={[e.raya, fuerte && e.rayaFuerte, style]} />;
}

const e = StyleSheet.create({
  cara: { backgroundColor: app.s1, borderRadius: medidas.radioGrupo, overflow: 'hidden' },
  carta: { padding: 18 },
  raya: { height: 1, backgroundColor: app.linea },
  rayaFuerte: { backgroundColor: app.linea2 },
});

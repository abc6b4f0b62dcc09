import { Children, Fragment, isValidElement, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { app, letra } from '../tokens';

/** The drawn children in order, with fragments at any depth replaced by what they hold. */
export function aplanar(hijos: ReactNode): ReactNode[] {
  const lista: ReactNode[] = [];
  Children.forEach(hijos, (hijo) => {
    if (hijo === null || hijo === undefined || typeof hijo === 'boolean') return;
    if (isValidElement<{ children?: ReactNode }>(hijo) && hijo.type === Fragment) {
      lista.push(...aplanar(hijo.props.children));
    } else lista.push(hijo);
  });
  return lista;
}

/** Puts a hairline before every child but the first. */
export function separar(hijos: ReactNode, raya: StyleProp<ViewStyle>): ReactNode[] {
  return aplanar(hijos).map((hijo, i) => (
    <Fragment key={isValidElement(hijo) && hijo.key !== null ? hijo.key : i}>
      {i > 0 && <View style={[e.raya, raya]} />}
      {isValidElement(hijo) ? hijo : <Text style={letra.cuerpo}>{hijo}</Text>}
    </Fragment>
  ));
}

const e = StyleSheet.create({ raya: { height: 1, backgroundColor: app.linea } });

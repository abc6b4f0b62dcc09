/*
 * Flattens children and sets a line between neighbours, wrapping each so that plain text gets a
 * style.
 */
import { Fragment, isValidElement, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { aplanar } from '../marco/aplanar';
import { TextoONodo } from '../marco/TextoONodo';
import { app, letra } from '../tokens';

/** Puts a hairline before every child but the first. */
export function separar(hijos: ReactNode, raya: StyleProp<ViewStyle>): ReactNode[] {
  // Counting after flattening keeps the lines right: three children give lines before indexes 1
  // and 2 only.
  return aplanar(hijos).map((hijo, i) => (
    <Fragment key={isValidElement(hijo) ? hijo.key : i}>
      {i > 0 && <View style={[e.raya, raya]} />}
      <TextoONodo style={letra.cuerpo}>{hijo}</TextoONodo>
    </Fragment>
  ));
}

/**
 * The caller's `raya` comes after this and can override it.
 */
const e = StyleSheet.create({ raya: { height: 1, backgroundColor: app.linea } });

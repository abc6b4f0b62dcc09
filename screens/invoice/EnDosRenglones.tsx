import { StyleSheet, Text } from 'react-native';
import { app, letra } from '@/ui/tokens';

/** The label of a button that may need a second line. */
export const EnDosRenglones = ({
  children,
  color = app.texto,
}: {
  children: string;
  color?: string;
}) => (
  <Text numberOfLines={2} style={[e.texto, { color }]}>
    {children}
  </Text>
);

const e = StyleSheet.create({
  texto: { ...letra.boton, flexShrink: 1, fontSize: 15, lineHeight: 19, textAlign: 'center' },
});

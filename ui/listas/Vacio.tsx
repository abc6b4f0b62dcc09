/*
 * Stacks an optional drawing, a title, an optional text and an optional action in a centred
 * column.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Ilustracion } from '../ilustraciones/Ilustracion';
import type { NombreDeIlustracion } from '../ilustraciones/ilustraciones';
import { Bajada, H2 } from '../marco/textos';

interface Props {
  arte?: NombreDeIlustracion;
  titulo: string;
  /**
   * An empty string draws nothing, not even its margin.
   */
  texto?: string;
  /** The action that ends the emptiness. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** What a list or a section shows while it has nothing. */
export function Vacio({ arte, titulo, texto, children, style }: Props) {
  // Only the title is certain to be there. The other parts bring their own top margin or none, so
  // leaving one out leaves no gap.
  return (
    <View style={[e.columna, style]}>
      {arte && <Ilustracion nombre={arte} ancho={170} />}
      <H2 style={e.titulo}>{titulo}</H2>
      {!!texto && <Bajada style={e.texto}>{texto}</Bajada>}
      {!!children && <View style={e.accion}>{children}</View>}
    </View>
  );
}

/**
 * The text stops at 280 wide, which keeps its centred lines short on wide screens.
 */
const e = StyleSheet.create({
  columna: { alignItems: 'center', paddingHorizontal: 12, paddingTop: 8 },
  titulo: { marginTop: 6, textAlign: 'center' },
  texto: { marginTop: 8, maxWidth: 280, textAlign: 'center' },
  accion: { marginTop: 18, alignItems: 'center' },
});

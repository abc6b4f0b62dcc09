import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { Ilustracion } from '../ilustraciones/Ilustracion';
import type { NombreDeIlustracion } from '../ilustraciones/ilustraciones';
import { letra } from '../tokens';

interface Props {
  arte?: NombreDeIlustracion;
  titulo: string;
  texto?: string;
  /** The action that ends the emptiness. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

const SEGUNDO_NIVEL = { 'aria-level': 2 };

/** What a list or a section shows while it has nothing. */
export function Vacio({ arte, titulo, texto, children, style }: Props) {
  return (
    <View style={[e.columna, style]}>
      {arte && <Ilustracion nombre={arte} ancho={170} />}
      <Text accessibilityRole="header" {...SEGUNDO_NIVEL} style={[letra.h2, e.titulo]}>
        {titulo}
      </Text>
      {!!texto && <Text style={[letra.bajada, e.texto]}>{texto}</Text>}
      {!!children && <View style={e.accion}>{children}</View>}
    </View>
  );
}

const e = StyleSheet.create({
  columna: { alignItems: 'center', paddingHorizontal: 12, paddingTop: 8 },
  titulo: { marginTop: 6, textAlign: 'center' },
  texto: { marginTop: 8, maxWidth: 280, textAlign: 'center' },
  accion: { marginTop: 18, alignItems: 'center' },
});

import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Bajada, Disco, H2 } from '@/ui';
import type { NombreDeIcono } from '@/ui/iconos/trazos';
import type { ColorDeDisco } from '@/ui/tokens';

interface Props {
  icono: NombreDeIcono;
  color: ColorDeDisco;
  titulo: string;
  texto: string;
  children: ReactNode;
}

/** One thing to say in a charge sheet, over its buttons. */
export const Panel = ({ icono, color, titulo, texto, children }: Props) => (
  <View style={e.panel}>
    <Disco tamano="g" icono={icono} color={color} style={e.disco} />
    <H2 style={e.centrado}>{titulo}</H2>
    <Bajada style={[e.centrado, e.texto]}>{texto}</Bajada>
    {children}
  </View>
);

const e = StyleSheet.create({
  panel: { gap: 10, paddingTop: 12 },
  disco: { alignSelf: 'center' },
  centrado: { textAlign: 'center' },
  texto: { marginBottom: 10 },
});

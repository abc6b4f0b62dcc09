import { Pressable, StyleSheet, Text, View } from 'react-native';
import { toque } from '@/ui';
import { alrededor } from '@/ui/controles/alrededor';
import { FAMILIA } from '@/ui/familia';
import { app, letra } from '@/ui/tokens';

export interface Edicion {
  etiqueta: string;
  alEditar: () => void;
}

/** Names a part of the document, and leads to where it is changed. */
export function CabezaDeTarjeta({ titulo, edicion }: { titulo: string; edicion?: Edicion }) {
  return (
    <View style={e.fila}>
      <Text accessibilityRole="header" style={letra.etiqueta}>
        {titulo}
      </Text>
      {edicion && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={edicion.etiqueta}
          {...alrededor(12)}
          onPress={() => {
            toque();
            edicion.alEditar();
          }}
        >
          <Text style={e.editar}>Editar</Text>
        </Pressable>
      )}
    </View>
  );
}

const e = StyleSheet.create({
  fila: { flexDirection: 'row', justifyContent: 'space-between', marginBottom: 8 },
  editar: { fontFamily: FAMILIA.sansMedia, fontSize: 14, lineHeight: 18, color: app.menta },
});

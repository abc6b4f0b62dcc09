import { StyleSheet, Text, View } from 'react-native';
import { Icono } from '@/ui';
import { app, letra } from '@/ui/tokens';

export function Nota({ children }: { children: string }) {
  return (
    <View style={e.fila}>
      <Icono nombre="alerta" tamano={15} color={app.ambar} />
      <Text style={[letra.chico, e.texto]}>{children}</Text>
    </View>
  );
}

const e = StyleSheet.create({
  fila: { flexDirection: 'row', gap: 8, marginTop: 10 },
  texto: { flex: 1, color: app.texto2, marginTop: -1 },
});

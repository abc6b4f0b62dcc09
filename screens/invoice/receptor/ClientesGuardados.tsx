/*
 * Offers saved clients in a row that scrolls sideways. It follows the client store, leaves it to
 * `clientesSugeridos` to pick who is shown for the name written so far, and hands the tapped
 * client to the caller. It changes neither the store nor the draft itself.
 */
import { Pressable, ScrollView, StyleSheet, Text } from 'react-native';
import type { Cliente } from '@/lib/api/filas';
import { useClientStore } from '@/stores/useClientStore';
import { Av, Sec } from '@/ui';
import { moverConElRaton } from '@/ui/controles/moverConElRaton';
import { app, letra, medidas } from '@/ui/tokens';
import { clientesSugeridos } from './receptor';

interface Props {
  nombre: string;
  /**
   * Only passed on to `clientesSugeridos`; nothing else here depends on it.
   */
  faltaSuNumero: boolean;
  alUsar: (cliente: Cliente) => void;
  alGestionar: () => void;
}

/** Saved clients within reach of a thumb, narrowed down by the name that is being written. */
export function ClientesGuardados({ nombre, faltaSuNumero, alUsar, alGestionar }: Props) {
  // Selects the list alone, so that other changes in the store don't draw the row again.
  const clientes = useClientStore((s) => s.clients);
  const sugeridos = clientesSugeridos(clientes, nombre, faltaSuNumero);
  // The title goes too, and with it the 'Gestionar' link, so that no empty row is left under a
  // heading.
  if (sugeridos.length === 0) return null;
  return (
    <>
      <Sec
        chica
        titulo={nombre.trim() ? 'Ya lo tienes guardado' : 'Tus clientes frecuentes'}
        ver={{ texto: 'Gestionar', onPress: alGestionar }}
        style={e.titulo}
      />
      <ScrollView
        ref={moverConElRaton}
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        style={e.aSangre}
        contentContainerStyle={e.fila}
      >
        {sugeridos.map((cliente) => (
          <Pressable
            key={cliente.id}
            accessibilityRole="button"
            accessibilityLabel={`Usar a ${cliente.name}`}
            onPress={() => alUsar(cliente)}
            style={({ pressed }) => [e.cliente, pressed && e.hundido]}
          >
            <Av nombre={cliente.name} tamano="g" />
            <Text numberOfLines={1} style={e.nombre}>
              {cliente.name.trim().split(/\s+/).slice(0, 2).join(' ')}
            </Text>
          </Pressable>
        ))}
      </ScrollView>
    </>
  );
}

/**
 * `aSangre` cancels the side margin with a negative one, so the row scrolls to the edges; `fila`
 * gives most of it back as padding inside.
 */
const e = StyleSheet.create({
  titulo: { marginTop: 8 },
  aSangre: { marginHorizontal: -medidas.margen, marginBottom: 16 },
  // The first picture stands under the title.
  fila: { gap: 6, paddingHorizontal: medidas.margen - 14 },
  cliente: { width: 84, alignItems: 'center', gap: 6, paddingVertical: 4 },
  hundido: { opacity: 0.7 },
  nombre: { ...letra.chico, maxWidth: '100%', color: app.texto2 },
});

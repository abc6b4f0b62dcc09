/*
 * Draws the products as a horizontal strip of cards of one fixed width, each with photo, name and
 * price, and passes the touched product to the caller. The component is memoised and its row
 * renderer depends only on the type and the callback, so typing in the form beside it need not
 * draw the cards again.
 */
import { memo, useCallback } from 'react';
import { FlatList, Pressable, StyleSheet, Text, View } from 'react-native';
import type { Producto } from '@/lib/api/filas';
import type { TipoDte } from '@/lib/fiscal/tiposDte';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { FotoDeProducto } from '@/screens/comunes/FotoDeProducto';
import { toque } from '@/ui';
import { moverConElRaton } from '@/ui/controles/moverConElRaton';
import { app, letra, medidas } from '@/ui/tokens';
import { precioAlElegir } from './formulario';

interface Props {
  /**
   * Compared by identity: a new array with the same products draws the strip again.
   */
  productos: readonly Producto[];
  tipo: TipoDte;
  /** Keep it stable: every card depends on it. */
  alElegir: (producto: Producto) => void;
}

/**
 * Card and gap also feed getItemLayout, which spares the list from measuring: 116 + 10 makes 126
 * for each card. A width or margin set elsewhere would put the reckoned positions out of step with
 * the drawn ones.
 */
const ANCHO = 116;
const ENTRE = 10;

/** The catalogue beside the form: a touch puts a product in it. */
export const CarruselDeProductos = memo(function CarruselDeProductos({
  productos,
  tipo,
  alElegir,
}: Props) {
  const dibujar = useCallback(
    ({ item: producto }: { item: Producto }) => {
      // The price depends on the document type as well as on the product, so the type is among the
      // dependencies below.
      const precio = formatCurrency(precioAlElegir(producto, tipo));
      return (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`Agregar ${producto.name}, ${precio}`}
          onPress={() => {
            toque();
            alElegir(producto);
          }}
          style={({ pressed }) => [e.carta, pressed && e.hundida]}
        >
          <FotoDeProducto
            foto={producto.image_url}
            nombre={producto.name}
            esServicio={producto.type === 'S'}
            tamanoIcono={30}
            style={e.foto}
          />
          <View style={e.textos}>
            <Text numberOfLines={2} style={[letra.etiqueta, e.nombre]}>
              {producto.name}
            </Text>
            <Text numberOfLines={1} style={[letra.monto, e.precio]}>
              {precio}
            </Text>
          </View>
        </Pressable>
      );
    },
    [tipo, alElegir],
  );
  return (
    <FlatList
      ref={moverConElRaton}
      horizontal
      data={productos}
      keyExtractor={({ id }) => id}
      renderItem={dibujar}
      getItemLayout={(_, index) => ({
        length: ANCHO + ENTRE,
        offset: (ANCHO + ENTRE) * index,
        index,
      })}
      initialNumToRender={5}
      windowSize={5}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={e.tira}
      contentContainerStyle={e.corrida}
    />
  );
});

/**
 * The strip's negative margin cancels the screen's own, so cards scroll to the edge, while the
 * padding inside keeps the first in line with the rest.
 */
const e = StyleSheet.create({
  tira: { flexGrow: 0, marginHorizontal: -medidas.margen },
  corrida: { paddingHorizontal: medidas.margen },
  carta: {
    width: ANCHO,
    marginRight: ENTRE,
    borderRadius: 18,
    overflow: 'hidden',
    backgroundColor: app.s1,
  },
  hundida: { opacity: 0.7 },
  foto: { height: 64 },
  textos: { gap: 2, paddingVertical: 8, paddingHorizontal: 10 },
  nombre: { minHeight: 32, color: app.texto2 },
  precio: { fontSize: 15 },
});

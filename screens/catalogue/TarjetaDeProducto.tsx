/*
 * Draws one product of the catalogue as a card with photo, price after discount, tax code and a
 * stock meter. `existenciasDe` turns type and stock into the meter's text, fill and colour, and
 * the card uses that same colour to tint the text. A tap opens the product and a long press asks
 * the parent to delete it. The favourite star is a sibling laid over the card's face, not a child
 * of it, so it has a press of its own. The card keeps no state: every action goes back to the
 * parent.
 */
import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { Producto } from '@/lib/api/filas';
import { precioConDescuento } from '@/lib/fiscal/precios/precioConDescuento';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { POCO_STOCK } from '@/lib/utils/existencias';
import { FotoDeProducto } from '@/screens/comunes/FotoDeProducto';
import { CodigoDte, Icono, Medidor } from '@/ui';
import { alrededor } from '@/ui/controles/alrededor';
import { app, letra } from '@/ui/tokens';

interface Props {
  producto: Producto;
  /**
   * The callbacks receive the product or its id, so a parent can hand the same function to every
   * card and `memo` can skip the cards whose props did not change.
   */
  alAbrir: (producto: Producto) => void;
  alEliminar: (producto: Producto) => void;
  alAlternarFavorito: (id: string) => void;
}

/** A good fills its meter with this many units. */
const LLENO = 30;
/**
 * Only the exceptions are listed. GRAVADO, a missing type or any other value falls back to "GRAV"
 * where the code is drawn.
 */
const IVA: Partial<Record<string, string>> = { EXENTO: 'EXEN', NO_SUJETO: 'NOSU' };

export function existenciasDe({ type, stock }: Pick<Producto, 'type' | 'stock'>) {
  // Services have no stock, so their meter is full in a faint white, whatever `stock` says.
  if (type === 'S') return { texto: 'Sin inventario', avance: 1, color: 'rgba(255,255,255,0.14)' };
  // An unknown stock counts as 0 and therefore shows as low.
  const hay = stock ?? 0;
  const poco = hay <= POCO_STOCK;
  // The fill is kept between 0.06 and 1, so a sliver remains at zero or below. Of 30 units, 12
  // give 0.4, 45 give 1, and -2 gives 0.06 while the text still says "Quedan -2".
  return {
    texto: poco ? `Quedan ${hay}` : `${hay} en stock`,
    avance: Math.max(0.06, Math.min(1, hay / LLENO)),
    color: poco ? app.ambar : app.menta,
  };
}

/**
 * The card sets no height itself, since its styles stretch with `flex: 1`. At 202 the photo takes
 * 96 and leaves 106 for the texts, so a change to either needs a look at the other.
 */
export const ALTO_DE_TARJETA = 202;

/**
 * Memoised with a shallow comparison: a product changed in place, without a new object, would not
 * be drawn again.
 */
export const TarjetaDeProducto = memo(function TarjetaDeProducto({
  producto,
  alAbrir,
  alEliminar,
  alAlternarFavorito,
}: Props) {
  const { id, name, type, tax_type } = producto;
  const precio = formatCurrency(precioConDescuento(producto));
  const { texto, avance, color } = existenciasDe(producto);
  return (
    <View style={e.tarjeta}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`${name}, ${precio}`}
        accessibilityHint="Abre el producto. Mantén presionado para eliminarlo."
        onPress={() => alAbrir(producto)}
        onLongPress={() => alEliminar(producto)}
        style={({ pressed }) => [e.cara, pressed && e.hundida]}
      >
        <FotoDeProducto
          foto={producto.image_url}
          nombre={name}
          esServicio={type === 'S'}
          style={e.foto}
        />
        <View style={e.textos}>
          <Text numberOfLines={1} style={letra.filaTitulo}>
            {name}
          </Text>
          <View style={e.precio}>
            <Text numberOfLines={1} style={[letra.monto, e.cifra]}>
              {precio}
            </Text>
            <CodigoDte>{IVA[tax_type ?? ''] ?? 'GRAV'}</CodigoDte>
          </View>
          <Medidor avance={avance} color={color} alto={4} accessibilityLabel={texto} />
          <Text
            numberOfLines={1}
            style={[letra.etiqueta, color === app.ambar && { color: app.ambar }]}
          >
            {texto}
          </Text>
        </View>
      </Pressable>
      {producto.is_favorite && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="Quitar de favoritos"
          {...alrededor(8)}
          onPress={() => alAlternarFavorito(id)}
          style={e.estrella}
        >
          <Icono nombre="estrella" tamano={16} color={app.ambar} relleno={app.ambar} />
        </Pressable>
      )}
    </View>
  );
});

const e = StyleSheet.create({
  tarjeta: { flex: 1 },
  cara: { flex: 1, borderRadius: 20, overflow: 'hidden', backgroundColor: app.s1 },
  hundida: { opacity: 0.75 },
  foto: { height: 96 },
  textos: { flex: 1, gap: 6, justifyContent: 'center', paddingHorizontal: 12 },
  precio: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 6 },
  cifra: { flexShrink: 1 },
  estrella: {
    position: 'absolute',
    top: 8,
    right: 8,
    width: 30,
    height: 30,
    borderRadius: 15,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(18,18,18,0.62)',
  },
});

import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import type { Producto } from '@/lib/api/filas';
import { precioConDescuento } from '@/lib/fiscal/precios/precioConDescuento';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { seAcaba } from '@/lib/utils/existencias';
import { FotoDeProducto } from '@/screens/comunes/FotoDeProducto';
import { toque } from '@/ui';
import { FAMILIA } from '@/ui/familia';
import { app, letra, tabular } from '@/ui/tokens';
import type { TicketVivo } from '../ticket/crearTicketVivo';
import { cantidadDe, existenciasDe } from '../ticket/ticket';

export const ALTO_DE_TARJETA = 170;

/** Each card follows its own quantity, so a tap draws one card and not the grid. */
export const TarjetaDeVenta = memo(function TarjetaDeVenta({
  producto,
  ticketVivo,
}: {
  producto: Producto;
  ticketVivo: TicketVivo;
}) {
  const { id, name, price, type } = producto;
  const lleva = useStore(ticketVivo.tienda, (ticket) => cantidadDe(ticket, id));
  const hay = existenciasDe(producto);
  const agotado = hay <= 0;
  const rebaja = producto.discount_active && producto.discount_percent > 0;
  const color = agotado ? app.rojo : seAcaba(producto) ? app.ambar : app.menta;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${name}, ${formatCurrency(price)}`}
      aria-disabled={agotado}
      disabled={agotado}
      onPress={() => {
        toque();
        ticketVivo.agregar(producto);
      }}
      style={({ pressed }) => [e.cara, agotado && e.agotada, pressed && e.hundida]}
    >
      <FotoDeProducto
        foto={producto.image_url}
        nombre={name}
        esServicio={type === 'S'}
        style={e.foto}
      />
      {type === 'B' && (
        <Text style={[e.marca, e.existencias, { color }]}>{agotado ? 'Agotado' : hay}</Text>
      )}
      {rebaja && <Text style={[e.marca, e.rebaja]}>{`-${producto.discount_percent}%`}</Text>}
      <View style={e.textos}>
        <Text numberOfLines={2} style={e.nombre}>
          {name}
        </Text>
        <View style={e.precios}>
          {rebaja && <Text style={[letra.chico, e.tachado]}>{formatCurrency(price)}</Text>}
          <Text numberOfLines={1} style={letra.monto}>
            {formatCurrency(precioConDescuento(producto))}
          </Text>
        </View>
      </View>
      {lleva > 0 && (
        <View style={e.enElTicket}>
          <Text style={[e.marca, e.cantidad]}>{`×${lleva}`}</Text>
        </View>
      )}
    </Pressable>
  );
});

const FOTO = 90;

const e = StyleSheet.create({
  cara: { flex: 1, borderRadius: 20, overflow: 'hidden', backgroundColor: app.s1 },
  agotada: { opacity: 0.5 },
  hundida: { opacity: 0.75 },
  enElTicket: {
    ...StyleSheet.absoluteFill,
    borderRadius: 20,
    borderWidth: 2,
    borderColor: app.verde,
  },
  foto: { height: FOTO },
  marca: {
    position: 'absolute',
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 11,
    overflow: 'hidden',
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 12,
    lineHeight: 16,
    ...tabular,
  },
  existencias: { top: 8, left: 8, backgroundColor: 'rgba(18,18,18,0.78)' },
  rebaja: { top: FOTO - 30, left: 8, color: app.tinta, backgroundColor: app.rojo },
  cantidad: { top: 6, right: 6, fontSize: 14, color: app.tinta, backgroundColor: app.verde },
  textos: { flex: 1, justifyContent: 'space-between', paddingHorizontal: 12, paddingVertical: 9 },
  nombre: { fontFamily: FAMILIA.sansMedia, fontSize: 14, lineHeight: 18, color: app.texto },
  precios: { flexDirection: 'row', alignItems: 'baseline', gap: 6 },
  tachado: { textDecorationLine: 'line-through' },
});

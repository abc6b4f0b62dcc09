import { useEffect } from 'react';
import { showAlert } from '@/lib/device/showAlert';
import { useEstable } from '@/lib/hooks/useEstable';
import type { PropsDe } from '@/lib/navegacion';
import { productoConCodigo } from '@/lib/ventas/codigoDeBarras';
import { useProductStore } from '@/stores/useProductStore';
import type { TicketVivo } from './crearTicketVivo';
import { existenciasDe } from './ticket';

/** What other screens hand over, a scanned product or a table's account, acts once. */
export function useParametros(
  { navigation, route }: PropsDe<'PuntoDeVenta'>,
  ticketVivo: TicketVivo,
  { catalogoLeido, alCargarMesa }: { catalogoLeido: boolean; alCargarMesa: () => void },
) {
  const { scannedProductId: id, scannedBarcode: codigo, mesaCobro } = route.params ?? {};

  useEffect(() => {
    if (!id && !codigo) return;
    const { products } = useProductStore.getState();
    const producto = products.find((uno) => uno.id === id) ?? productoConCodigo(products, codigo);
    if (!producto && !catalogoLeido) return;
    navigation.setParams({ scannedProductId: undefined, scannedBarcode: undefined });
    if (!producto) return;
    if (existenciasDe(producto) > 0) return ticketVivo.agregar(producto);
    showAlert('Sin inventario', `"${producto.name}" está agotado. ¿Quieres agregarlo igual?`, [
      { text: 'Agregar igual', onPress: () => ticketVivo.agregarIgual(producto) },
      { text: 'Cancelar', style: 'cancel' },
    ]);
  }, [id, codigo, catalogoLeido, ticketVivo, navigation]);

  const mostrar = useEstable(alCargarMesa);
  useEffect(() => {
    if (!Array.isArray(mesaCobro?.items)) return;
    navigation.setParams({ mesaCobro: undefined });
    if (mesaCobro.items.length === 0) return;
    ticketVivo.cargarMesa(mesaCobro);
    mostrar();
  }, [mesaCobro, ticketVivo, navigation, mostrar]);
}

import { useRef, useState } from 'react';
import { Vibration } from 'react-native';
import type { Producto } from '@/lib/api/filas';
import { showAlert } from '@/lib/device/showAlert';
import type { NavegacionApp } from '@/lib/navegacion';
import { type CodigoNuevo, productoConCodigo } from '@/lib/ventas/codigoDeBarras';
import { useProductStore } from '@/stores/useProductStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { buscarCodigo } from './servidor';

/** A catalogue that no screen has read yet would pass every product for a new one. Null: unread. */
async function catalogo(): Promise<Producto[] | null> {
  const empresaId = useProfileStore.getState().company?.id;
  const { products: leidos, fetchProducts } = useProductStore.getState();
  if (leidos.length > 0 || !empresaId) return leidos;
  await fetchProducts(empresaId);
  const { products, error } = useProductStore.getState();
  return error ? null : products;
}

/** Takes one code, and no other until the person asks for it. */
export function useLectura(paraVender: boolean, navigation: NavegacionApp) {
  // The camera reports a code many times before the screen is drawn again.
  const tomado = useRef(false);
  const [fase, setFase] = useState<'libre' | 'buscando' | 'leido'>('libre');
  const [hallazgo, setHallazgo] = useState<CodigoNuevo | null>(null);

  const escanearOtro = () => {
    tomado.current = false;
    setFase('libre');
    setHallazgo(null);
  };
  const OTRO = { text: 'Escanear otro', onPress: escanearOtro };
  const cancelar = { text: 'Cancelar', style: 'cancel', onPress: navigation.goBack } as const;

  /** From a sale the catalogue opens above it, so that its ticket stays. */
  const crear = (prefillBarcode: CodigoNuevo) =>
    paraVender
      ? navigation.replace('Catalogo', { prefillBarcode })
      : navigation.popTo('Catalogo', { prefillBarcode });

  function alHallar({ id, name }: Producto, texto: string) {
    if (!paraVender)
      return showAlert('Producto encontrado', `"${name}" ya está en tu catálogo.`, [
        {
          text: 'Ver producto',
          onPress: () => navigation.popTo('Catalogo', { highlightProductId: id }),
        },
        { ...OTRO, style: 'cancel' },
      ]);
    Vibration.vibrate([0, 50, 30, 50]);
    navigation.popTo(
      'PuntoDeVenta',
      { scannedBarcode: texto, scannedProductId: id },
      { merge: true },
    );
  }

  async function alLeer(texto: string) {
    if (tomado.current || !texto) return;
    tomado.current = true;
    Vibration.vibrate(80);
    setFase('buscando');
    const productos = await catalogo();
    const producto = productos && productoConCodigo(productos, texto);
    const nuevo = productos && !producto && !paraVender ? await buscarCodigo(texto) : null;
    if (!navigation.isFocused()) return;
    setFase('leido');
    if (producto) return alHallar(producto, texto);
    if (nuevo) return setHallazgo(nuevo);
    if (!productos)
      return showAlert('No pudimos cargar tu catálogo', useProductStore.getState().error ?? '', [
        OTRO,
        cancelar,
      ]);
    showAlert(
      'Producto no encontrado',
      'Este código de barras no está en tu catálogo. ¿Quieres crearlo?',
      [{ text: 'Crear producto', onPress: () => crear({ barcode: texto }) }, OTRO, cancelar],
    );
  }

  return { fase, hallazgo, alLeer, escanearOtro, crear };
}

import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useDeferredValue, useMemo, useState } from 'react';
import { sinTildes } from '@/lib/utils/texto/buscarTexto';
import { porNombre } from '@/lib/utils/texto/claveDeOrden';
import { useCategoryStore } from '@/stores/useCategoryStore';
import { useProductStore } from '@/stores/useProductStore';
import { useProfileStore } from '@/stores/useProfileStore';

/** Reads products and categories each time the screen comes to the front. */
export function useLecturaDelCatalogo() {
  const companyId = useProfileStore((s) => s.company?.id);
  const [leido, setLeido] = useState(false);
  const leer = useCallback(async () => {
    if (!companyId) return;
    await Promise.all([
      useProductStore.getState().fetchProducts(companyId),
      useCategoryStore.getState().fetchCategories(companyId),
    ]);
    setLeido(true);
  }, [companyId]);
  useFocusEffect(
    useCallback(() => {
      leer();
    }, [leer]),
  );
  return { leido, leer };
}

/**
 * All products, and those of a category whose name or code contains the text, by name. They follow
 * the store when there is time to draw them: no touch and no key waits for a long list.
 */
export function useProductosVisibles(busqueda: string, categoria: string | null) {
  const guardados = useProductStore((s) => s.products);
  const productos = useDeferredValue(guardados);
  const clave = sinTildes(useDeferredValue(busqueda).trim());
  const preparados = useMemo(
    () =>
      porNombre(productos).map((producto) => ({
        producto,
        texto: sinTildes(`${producto.name}\n${producto.sku ?? ''}`),
      })),
    [productos],
  );
  const visibles = useMemo(
    () =>
      preparados
        .filter(
          ({ producto, texto }) =>
            (!clave || texto.includes(clave)) && (!categoria || producto.category_id === categoria),
        )
        .map(({ producto }) => producto),
    [preparados, clave, categoria],
  );
  return { productos, visibles, porDibujar: productos !== guardados };
}

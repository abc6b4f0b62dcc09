/*
 * Keeps a company's products in memory, together with the search text of their list. Reads, writes
 * and the favourite mark go through the shared table helper, which is handed `set` and `get` to
 * work on this state. The input type leaves out the id, the company and the code fields, so a
 * typed caller cannot change them from here.
 */
import type { Producto } from '@/lib/api/filas';
import { crearTienda } from './crearTienda';
import { tablaDelNegocio } from './tablaDelNegocio';

/** A field that is left out stays as it is stored. */
export type DatosDeProducto = Partial<
  Omit<Producto, 'id' | 'company_id' | 'code' | 'barcode' | 'codigo' | 'created_at' | 'updated_at'>
>;

interface ProductState {
  products: Producto[];
  loading: boolean;
  error: string | null;
  searchQuery: string;

  fetchProducts(companyId: string): Promise<void>;
  /** Null when it failed; the reason is in `error`. */
  createProduct(
    companyId: string,
    datos: DatosDeProducto & { name: string; price: number },
  ): Promise<Producto | null>;
  updateProduct(id: string, cambios: DatosDeProducto): Promise<Producto | null>;
  deleteProduct(id: string): Promise<boolean>;
  toggleFavorite(id: string): Promise<void>;
  setSearchQuery(texto: string): void;
  clearError(): void;
}

export const useProductStore = crearTienda<ProductState>((set, get) => {
  const tabla = tablaDelNegocio<Producto, ProductState>({
    tabla: 'products',
    clave: 'products',
    set,
    get,
    conCopia: true,
  });
  return {
    products: [],
    loading: false,
    error: null,
    searchQuery: '',

    fetchProducts: (companyId) =>
      tabla.leer(companyId, { orden: ['-is_favorite', 'name'], limite: 2000 }),
    // `company_id` comes after the spread, so the argument wins over a value that reached `datos`
    // in spite of the types.
    createProduct: (company_id, datos) => tabla.crear({ ...datos, company_id }),
    updateProduct: tabla.cambiar,
    deleteProduct: tabla.borrar,
    toggleFavorite: async (id) => void (await tabla.alternarFavorito(id)),
    setSearchQuery: (searchQuery) => set({ searchQuery }),
    clearError: () => set({ error: null }),
  };
});

/*
 * Keeps a company's product categories in memory and sends reads and writes through a shared table
 * helper. The helper is handed `set` and `get`, so the actions here do little more than shape its
 * arguments. `colocar` is what settles the order of the rows.
 */
import type { Categoria } from '@/lib/api/filas';
import { porNombre } from '@/lib/utils/texto/claveDeOrden';
import { crearTienda } from './crearTienda';
import { tablaDelNegocio } from './tablaDelNegocio';

type DatosDeCategoria = Partial<Pick<Categoria, 'name' | 'color' | 'icon' | 'sort_order'>>;

interface CategoryState {
  categories: Categoria[];
  loading: boolean;
  error: string | null;

  fetchCategories(companyId: string): Promise<void>;
  /** Null when it failed; the reason is in `error`. */
  createCategory(
    companyId: string,
    datos: DatosDeCategoria & { name: string },
  ): Promise<Categoria | null>;
  updateCategory(id: string, cambios: DatosDeCategoria): Promise<Categoria | null>;
  /** Refused while products are in it. */
  deleteCategory(id: string): Promise<boolean>;
  clearError(): void;
}

export const useCategoryStore = crearTienda<CategoryState>((set, get) => {
  const tabla = tablaDelNegocio<Categoria, CategoryState>({
    tabla: 'product_categories',
    clave: 'categories',
    set,
    get,
    conCopia: true,
    // The sort is stable, so rows with an equal `sort_order` keep the order from `porNombre`: Café
    // 1, Pan 0, Té 1 becomes Pan, Café, Té.
    colocar: (filas) => porNombre(filas).sort((a, b) => a.sort_order - b.sort_order),
  });
  return {
    categories: [],
    loading: false,
    error: null,

    fetchCategories: (companyId) => tabla.leer(companyId, { orden: ['sort_order', 'name'] }),
    createCategory: (company_id, datos) => tabla.crear({ ...datos, company_id }),
    updateCategory: tabla.cambiar,
    deleteCategory: tabla.borrar,
    clearError: () => set({ error: null }),
  };
});

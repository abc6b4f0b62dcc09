import type { Cliente } from '@/lib/api/filas';
import { lugarEnCodigos } from '@/lib/fiscal/territorio/lugarEnCodigos';
import { crearTienda } from './crearTienda';
import { tablaDelNegocio } from './tablaDelNegocio';
import { publicadorDe } from './vaciarLaMemoria';

/** Places may be given as names or codes. A field that is left out stays as it is stored; null empties it. */
export type DatosDeCliente = Partial<Omit<Cliente, 'id' | 'company_id' | 'created_at'>>;

interface ClientState {
  clients: Cliente[];
  loading: boolean;
  error: string | null;
  /** Search text of the clients list, kept for the next time it opens. */
  searchQuery: string;

  fetchClients(companyId: string): Promise<void>;
  /** Null when it failed; the reason is in `error`. */
  createClient(
    companyId: string,
    datos: DatosDeCliente & { name: string },
  ): Promise<Cliente | null>;
  updateClient(id: string, cambios: DatosDeCliente): Promise<Cliente | null>;
  deleteClient(id: string): Promise<boolean>;
  toggleFavorite(id: string): Promise<void>;
  setSearchQuery(texto: string): void;
  clearError(): void;
}

export const useClientStore = crearTienda<ClientState>((set, get) => {
  const tabla = tablaDelNegocio<Cliente, ClientState>({
    tabla: 'clients',
    clave: 'clients',
    set,
    get,
  });
  return {
    clients: [],
    loading: false,
    error: null,
    searchQuery: '',

    fetchClients: (companyId) =>
      tabla.leer(companyId, { orden: ['-is_favorite', 'name'], limite: 2000 }),
    createClient: (company_id, datos) => tabla.crear({ ...lugarEnCodigos(datos), company_id }),
    updateClient: (id, cambios) => tabla.cambiar(id, lugarEnCodigos(cambios)),
    deleteClient: tabla.borrar,
    toggleFavorite: async (id) => {
      const publicar = publicadorDe(set);
      const error = await tabla.alternarFavorito(id);
      if (error) publicar({ error });
    },
    setSearchQuery: (searchQuery) => set({ searchQuery }),
    clearError: () => set({ error: null }),
  };
});

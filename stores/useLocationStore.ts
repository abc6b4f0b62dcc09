import type { Lugar } from '@/lib/api/filas';
import { crearTienda } from './crearTienda';
import { leerLugares } from './servidorDePerfil';
import { publicadorDe } from './vaciarLaMemoria';

interface LocationState {
  /** The company's active places, the main one first. */
  locations: Lugar[];
  selectedLocationId: string | null;
  /** A failure leaves the places as they were. */
  loadLocations(companyId: string): Promise<void>;
  setSelectedLocation(id: string | null): void;
}

/** Where the loaded company sells. Read with the company, by `useProfileStore`. */
export const useLocationStore = crearTienda<LocationState>((set, get) => ({
  locations: [],
  selectedLocationId: null,

  loadLocations: async (companyId) => {
    const publicar = publicadorDe<LocationState>(set);
    try {
      const locations = (await leerLugares(companyId)) ?? [];
      const elegido =
        locations.find(({ id }) => id === get().selectedLocationId) ??
        locations.find((lugar) => lugar.is_main) ??
        locations[0];
      publicar({ locations, selectedLocationId: elegido?.id ?? null });
    } catch (error) {
      console.warn('No se leyeron los lugares:', error);
    }
  },

  setSelectedLocation: (selectedLocationId) => set({ selectedLocationId }),
}));

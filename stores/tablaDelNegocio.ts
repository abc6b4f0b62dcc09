import type { Relaciones } from '@/lib/api/Database';
import { datosDe, mensajeDe, noHayFila } from '@/lib/api/respuestas';
import { sinTipos } from '@/lib/api/supabase';
import { getCacheValue, setCacheValue } from '@/lib/db/baseLocal';
import { ordenDeLecturas } from './ordenDeLecturas';
import { useProfileStore } from './useProfileStore';
import { publicadorDe } from './vaciarLaMemoria';

interface Progreso {
  loading: boolean;
  error: string | null;
}

interface Opciones<Fila, Estado> {
  tabla: keyof Relaciones;
  /** Where the state holds the rows. */
  clave: keyof Estado;
  set: (parcial: Partial<Estado>) => void;
  get: () => Estado;
  /** Where a new row goes; first, unless the list has an order of its own. */
  colocar?: (filas: Fila[]) => Fila[];
  /** Whether the phone keeps a copy, for a run that begins without a connection. */
  conCopia?: boolean;
}

const UNA_SEMANA = 7 * 86_400_000;
const PACIENCIA_MS = 3_000;
const ENTRE_COPIAS_MS = 10_000;

interface Lectura {
  /** Columns to sort by; a leading "-" means descending. */
  orden: string[];
  limite?: number;
}

const motivoDe = (fallo: unknown): string =>
  noHayFila(fallo)
    ? 'Ya no existe: se eliminó desde otro aparato.'
    : mensajeDe(fallo, 'No se pudo completar. Inténtalo de nuevo.');

/**
 * What a store does that holds the company's rows of one table: the last list it read, and its own
 * changes since. Nothing here throws: a failure leaves the list as it was and its reason in `error`.
 */
export function tablaDelNegocio<Fila extends { id: string }, Estado extends Progreso>({
  tabla,
  clave,
  set,
  get,
  colocar = (filas) => filas,
  conCopia = false,
}: Opciones<Fila, Estado>) {
  const filas = () => get()[clave] as Fila[];
  const con = (lista: Fila[]) => ({ [clave]: lista }) as Partial<Estado>;
  const marcar = (id: string, is_favorite: boolean) =>
    con(filas().map((fila) => (fila.id === id ? { ...fila, is_favorite } : fila)));

  const orden = ordenDeLecturas();

  const copiaDe = (companyId: string) =>
    `${tabla}_${companyId}_${useProfileStore.getState().profile?.id}`;
  let porCopiar = false;
  let espera = 0;
  /** Keeps what is shown, each time but the first a little later: a browser stores thousands of rows slowly. */
  function guardarCopia(companyId: string) {
    if (porCopiar) return;
    porCopiar = true;
    setTimeout(() => {
      porCopiar = false;
      if (filas().length === 0 || useProfileStore.getState().company?.id !== companyId) return;
      setCacheValue(copiaDe(companyId), JSON.stringify(filas()), UNA_SEMANA).catch((error) =>
        console.warn(`No se guardó la copia de ${tabla}:`, error),
      );
    }, espera);
    espera = ENTRE_COPIAS_MS;
  }
  /** Fills a list of which this run has read nothing yet. */
  async function traerCopia(companyId: string) {
    const publicar = publicadorDe(set);
    const texto = await getCacheValue(copiaDe(companyId)).catch(() => null);
    if (texto && filas().length === 0) publicar(con(JSON.parse(texto)));
  }

  async function hacer<R>(
    siFalla: R,
    accion: () => Promise<{ cambio?: Partial<Estado>; resultado: R }>,
  ): Promise<R> {
    const publicar = publicadorDe(set);
    publicar({ loading: true, error: null } as Partial<Estado>);
    try {
      const { cambio, resultado } = await accion();
      publicar({ ...cambio, loading: false } as Partial<Estado>);
      return resultado;
    } catch (fallo) {
      console.warn(`No se completó un cambio en ${tabla}:`, fallo);
      publicar({ loading: false, error: motivoDe(fallo) } as Partial<Estado>);
      return siFalla;
    }
  }

  return {
    leer: (companyId: string, { orden: columnas, limite }: Lectura) =>
      hacer(undefined, async () => {
        const pedir = () => {
          let consulta = sinTipos.from(tabla).select('*').eq('company_id', companyId);
          for (const columna of columnas)
            consulta = consulta.order(columna.replace('-', ''), {
              ascending: !columna.startsWith('-'),
            });
          return limite ? consulta.limit(limite) : consulta;
        };
        let leidas: Fila[];
        let turno: number;
        // Customers don't wait until a dead line has been given up.
        const reloj = conCopia && setTimeout(traerCopia, PACIENCIA_MS, companyId);
        try {
          do {
            turno = orden.empezar();
            leidas = datosDe<Fila[]>(await pedir());
            // What was written meanwhile may be missing in it.
          } while (orden.haEscrito(turno));
        } catch (fallo) {
          if (conCopia) await traerCopia(companyId);
          throw fallo;
        } finally {
          if (reloj) clearTimeout(reloj);
        }
        if (conCopia) guardarCopia(companyId);
        return { cambio: orden.mostrar(turno) ? con(leidas) : {}, resultado: undefined };
      }),

    crear: (datos: object) =>
      hacer<Fila | null>(null, async () => {
        const fila = datosDe<Fila>(await sinTipos.from(tabla).insert(datos).select('*').single());
        orden.escribir();
        const otras = filas().filter(({ id }) => id !== fila.id);
        return { cambio: con(colocar([fila, ...otras])), resultado: fila };
      }),

    cambiar: (id: string, cambios: object) =>
      hacer<Fila | null>(null, async () => {
        const fila = datosDe<Fila>(
          await sinTipos.from(tabla).update(cambios).eq('id', id).select('*').single(),
        );
        orden.escribir();
        const lista = filas().map((una) => (una.id === id ? fila : una));
        return { cambio: con(colocar(lista)), resultado: fila };
      }),

    borrar: (id: string) =>
      hacer(false, async () => {
        const { error } = await sinTipos.from(tabla).delete().eq('id', id);
        if (error) throw error;
        orden.escribir();
        return { cambio: con(filas().filter((fila) => fila.id !== id)), resultado: true };
      }),

    /** The star changes at once and goes back when the backend refuses; answers the refusal. */
    async alternarFavorito(id: string): Promise<string | null> {
      const fila = filas().find((una) => una.id === id) as { is_favorite?: boolean } | undefined;
      if (!fila) return null;
      const publicar = publicadorDe(set);
      const is_favorite = !fila.is_favorite;
      publicar(marcar(id, is_favorite));
      try {
        datosDe(
          await sinTipos.from(tabla).update({ is_favorite }).eq('id', id).select('id').single(),
        );
        return null;
      } catch (fallo) {
        console.warn(`No se guardó un favorito en ${tabla}:`, fallo);
        publicar(marcar(id, !is_favorite));
        return motivoDe(fallo);
      } finally {
        orden.escribir();
      }
    },
  };
}

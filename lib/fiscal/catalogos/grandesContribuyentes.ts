import { sinGuiones } from '@/lib/utils/texto/sinGuiones';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import lista from '../data/grandesContribuyentes.json';

export interface ListaDeGrandesContribuyentes {
  metadata: { fuente: string; titulo: string; fecha: string; total_contribuyentes: number };
  contribuyentes: { numero: number; nit: string; nombre: string }[];
}

type Nit = string | null | undefined;

/** The questions that a published list of large taxpayers answers. */
export function consultarGrandesContribuyentes({ contribuyentes }: ListaDeGrandesContribuyentes) {
  const nombres = new Map(contribuyentes.map(({ nit, nombre }) => [nit, nombre]));
  return {
    GC_COUNT: nombres.size,
    /** For a stored NIT: hyphens and blanks don't count, anything else does. */
    isGranContribuyente: (nit: Nit) => nombres.has(sinGuiones(nit)),
    /** For a NIT as it is typed: only its digits count. */
    isGrandesContribuyente: (nit: Nit) => nombres.has(soloDigitos(nit)),
    getGCName: (nit: Nit) => nombres.get(sinGuiones(nit)) || null,
  };
}

/**
 * The authority's list. It ships without rows: until `data/grandesContribuyentes.json` holds the
 * publication, no NIT is found here and no sale carries the 1 % withholding that depends on it.
 */
export const { GC_COUNT, isGranContribuyente, isGrandesContribuyente, getGCName } =
  consultarGrandesContribuyentes(lista);

import paises from '../data/paises.json';
import type { Opcion } from './opciones';

export interface Pais {
  name: string;
  /** What documents carry. */
  iso: string;
}

/** The authority's countries. */
export const COUNTRIES: readonly Pais[] = paises;

/** People look for it by this name, but goods that enter one have not left the country. */
const ZONA_FRANCA = { name: 'ZONA FRANCA', iso: 'SV' };

export const getCountryOptions = (): Opcion[] =>
  [...COUNTRIES, ZONA_FRANCA]
    .sort((a, b) => a.name.localeCompare(b.name, 'es'))
    .map(({ name, iso }) => ({ label: `${name} (${iso})`, value: name }));

export const getCountryByCode = (iso?: string | null): Pais | undefined =>
  COUNTRIES.find((pais) => pais.iso === iso);

export const getCountryByName = (name?: string | null): Pais | undefined =>
  name === ZONA_FRANCA.name
    ? getCountryByCode(ZONA_FRANCA.iso)
    : COUNTRIES.find((pais) => pais.name === name);

import paises from '../data/paises.json';
import type { Opcion } from './opciones';

export interface Pais {
  /** Code in the authority's older numbering. */
  code: string;
  name: string;
  /** What documents carry; "ZF" (free zone) and "XX" (any other country) are no ISO codes. */
  iso: string;
}

/** Countries offered for buyers and donors from abroad, by region. */
export const COUNTRIES: readonly Pais[] = paises;

export const getCountryOptions = (): Opcion[] =>
  [...COUNTRIES]
    .sort((a, b) => a.name.localeCompare(b.name, 'es'))
    .map(({ name, iso }) => ({ label: `${name} (${iso})`, value: name }));

export const getCountryByName = (name?: string | null): Pais | undefined =>
  COUNTRIES.find((pais) => pais.name === name);

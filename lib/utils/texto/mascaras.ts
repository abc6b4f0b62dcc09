import { soloDigitos } from './soloDigitos';

/** Cuts a text into groups as far as it goes; what lies beyond the last group is dropped. */
export function enGrupos(texto: string, largos: readonly number[], separador = '-'): string {
  let desde = 0;
  const grupos = largos.map((largo) => texto.slice(desde, (desde += largo)));
  return grupos.filter(Boolean).join(separador);
}

const GRUPOS_DUI = [8, 1];
const GRUPOS_NIT = [4, 6, 3, 1];

/** A DUI while it is typed. */
export const formatDUI = (texto: string): string => enGrupos(soloDigitos(texto), GRUPOS_DUI);

/** A field that takes only a NIT of 14 digits, while it is typed. */
export const nitMientrasSeEscribe = (texto: string): string =>
  enGrupos(soloDigitos(texto), GRUPOS_NIT);

/** A NIT field while it is typed: up to 10 digits may still be a DUI and stand bare. */
export function formatoDeNit(texto: string): string {
  const digitos = soloDigitos(texto);
  return digitos.length <= 10 ? digitos : enGrupos(digitos, GRUPOS_NIT);
}

/** A stored NIT or DUI for display; any other number as it stands. */
export function nitConGuiones(valor: string | null | undefined): string {
  const digitos = soloDigitos(valor);
  if (digitos.length === 9) return enGrupos(digitos, GRUPOS_DUI);
  return digitos.length === 14 ? enGrupos(digitos, GRUPOS_NIT) : (valor ?? '').trim();
}

/** A document's generation code while it is typed or pasted. */
export const formatoDeCodigoDeGeneracion = (texto: string): string =>
  enGrupos(texto.replace(/[^0-9a-f]/gi, '').toUpperCase(), [8, 4, 4, 4, 12]);

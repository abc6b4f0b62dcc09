import actividades from '../data/actividades.json';
import type { Opcion } from './opciones';

export interface ActividadEconomica {
  code: string;
  label: string;
}

/**
 * The authority's economic activities. The list is heavy, so screens reach this module through
 * `useActividades`; a plain import would load it with the app's first screen.
 */
export const ECONOMIC_ACTIVITIES: readonly ActividadEconomica[] = actividades;

export const getBusinessActivityOptions = (): Opcion[] =>
  ECONOMIC_ACTIVITIES.map(({ code, label }) => ({ label: `${code} - ${label}`, value: label }));

export const getBusinessActivity = (label?: string | null): ActividadEconomica | undefined =>
  ECONOMIC_ACTIVITIES.find((actividad) => actividad.label === label);

export const getBusinessActivityByCode = (code?: string | null): ActividadEconomica | undefined =>
  ECONOMIC_ACTIVITIES.find((actividad) => actividad.code === code);

/** "99999" stands for a description that the catalogue doesn't hold. */
export const getBusinessActivityCode = (label?: string | null): string =>
  getBusinessActivity(label)?.code ?? '99999';

/*
 * Holds the trade terms offered in pickers and finds them again by name. A picker stores the name,
 * such as 'FOB', and `getIncotermByName` leads from it to the row with the authority's code, '09'.
 */
import type { Opcion } from './opciones';

export interface Incoterm {
  /**
   * Text with a leading zero, unrelated to the position in the list: the first row carries '10'.
   */
  code: string;
  name: string;
  description: string;
}

/** In the order pickers show them; the codes are those of the authority's catalogue CAT-031. */
export const INCOTERMS: readonly Incoterm[] = [
  { code: '10', name: 'CFR', description: 'Costo y Flete (puerto de destino)' },
  { code: '11', name: 'CIF', description: 'Costo, Seguro y Flete (puerto de destino)' },
  {
    code: '04',
    name: 'CIP',
    description: 'Transporte y Seguro Pagados Hasta (lugar de destino)',
  },
  { code: '03', name: 'CPT', description: 'Transporte Pagado Hasta (lugar de destino)' },
  { code: '05', name: 'DAP', description: 'Entregada en Lugar (lugar de destino)' },
  { code: '06', name: 'DAT', description: 'Entregada en Terminal (terminal)' },
  { code: '07', name: 'DDP', description: 'Entregada Derechos Pagados (lugar de destino)' },
  { code: '01', name: 'EXW', description: 'En Fábrica (lugar convenido)' },
  { code: '08', name: 'FAS', description: 'Franco al Costado del Buque (puerto de carga)' },
  { code: '02', name: 'FCA', description: 'Franco Transportista (lugar convenido)' },
  { code: '09', name: 'FOB', description: 'Franco a Bordo (puerto de carga)' },
];

/**
 * Builds a new array on each call, so a caller may change it without touching `INCOTERMS`.
 */
export const getIncotermOptions = (): Opcion[] =>
  INCOTERMS.map(({ name, description }) => ({ label: `${name} — ${description}`, value: name }));

/**
 * Matches exactly: 'fob', null or an empty value gives undefined.
 */
export const getIncotermByName = (name?: string | null): Incoterm | undefined =>
  INCOTERMS.find((incoterm) => incoterm.name === name);

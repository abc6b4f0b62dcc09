import { masMeses } from './calendario';
import { type Json, tipoDe } from './Revision';

/** The types that have return events, and months to be invalidated in (VII, XI). */
export const esFactura = (documento: Json): boolean =>
  ['01', '11', '14'].includes(tipoDe(documento) ?? '');

/** Medicines: the four activities that the manual names, and those of their makers and wholesalers. */
const DE_MEDICINAS = ['01282', '21001', '46484', '47721', '21008', '46482', '46491'];

/** The last day for an event about a factura, counted from its date or from its seal. */
export function plazoDeFactura(factura: Json, desde: string): string {
  const esLargo = tipoDe(factura) !== '14' && DE_MEDICINAS.includes(factura.emisor.codActividad);
  return masMeses(desde, esLargo ? 24 : 3);
}

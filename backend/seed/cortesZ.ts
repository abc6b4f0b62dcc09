/*
 * Writes one cut of the register for each entry of `DIAS`, carrying the last ticket number from
 * one to the next. The entries must therefore stay in date order.
 */
import type { Consultable } from '@/backend/server/base';
import { brutoDeNetoEnCentavos } from '@/lib/fiscal/precios/iva';
import { mesDeHoy, otroMes } from '@/lib/utils/fechas/mes';
import { insertar } from './crear';
import { DEMO } from './ids';

/** Months ago, day, tickets and the taxed base in cents. */
const DIAS: [number, number, number, number][] = [
  [2, 26, 58, 14_250],
  [2, 27, 71, 18_900],
  [2, 28, 64, 16_140],
  [1, 8, 62, 15_575],
  [1, 9, 55, 13_320],
  [1, 10, 74, 19_860],
  [1, 11, 68, 17_410],
  [1, 12, 91, 24_730],
  [1, 13, 103, 28_150],
  [1, 14, 47, 11_290],
];

/** The main shop's register. Five tickets are missing before its cut of the 12th. */
export async function sembrarCortesZ(tx: Consultable) {
  // The first cut begins one later, at 1047.
  let ultimo = 1046;
  for (const [i, [atras, dia, cantidad, base]] of DIAS.entries()) {
    // The cut of the 11th ends at 1498; the 12th begins at 1504, so 1499 to 1503 are missing, and
    // its 91 tickets end at 1594.
    const doc_del = ultimo + (dia === 12 ? 6 : 1);
    ultimo = doc_del + cantidad - 1;
    const bruto = brutoDeNetoEnCentavos(base);
    // The tax is the gross less the base, in whole cents, so both add up to the total.
    await insertar(tx, 'public.cortes_z', {
      company_id: DEMO.panaderia,
      location_id: DEMO.casaMatriz,
      caja: '01',
      fecha: `${otroMes(mesDeHoy(), -atras)}-${String(dia).padStart(2, '0')}`,
      numero_z: 138 + i,
      doc_del,
      doc_al: ultimo,
      cantidad,
      venta_gravada: bruto / 100,
      iva: (bruto - base) / 100,
      total: bruto / 100,
      base_gravada: base / 100,
      gravada_es_bruta: true,
      veredicto: 'verificado',
    });
  }
}

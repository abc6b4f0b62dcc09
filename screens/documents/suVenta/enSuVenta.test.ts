import { expect, test } from 'vitest';
import type { EstadoDeVenta } from '@/lib/api/leerVentas';
import type { Documento } from '../detalle/servidor';
import { enSuVenta } from './enSuVenta';

const OTRO = { id: 'otro', tipo: '01', numero: null, salio: true, cierre: null };
const APARTADO = { mh_responded_at: null };

/** A refused document whose sale brought no money, as on credit, and what differs. */
test.each<[string, Partial<Documento>, Partial<EstadoDeVenta>, estado: string, sobra: boolean]>([
  ['refused on credit', {}, {}, 'rejected', false],
  ['refused, its money in', {}, { monto: 5 }, 'rejected', false],
  ['refused, its money gone back', {}, { devuelto: 5 }, 'sin_efecto', true],
  [
    'refused, half corrected, its money gone back',
    { status: 'draft' },
    { devuelto: 5 },
    'sin_efecto',
    true,
  ],
  ['refused, its sale out in another one', {}, { documento: OTRO }, 'sin_efecto', true],
  [
    'refused, another one on its way',
    {},
    { documento: { ...OTRO, salio: false } },
    'rejected',
    false,
  ],
  ['set aside by somebody', APARTADO, {}, 'sin_efecto', true],
  ['set aside for one that was voided since', APARTADO, { monto: 5 }, 'rejected', false],
  [
    'a draft set aside for one that was voided since',
    { ...APARTADO, mh_response: null },
    { monto: 5 },
    'sin_efecto',
    false,
  ],
  ['a draft', { status: 'draft', mh_response: null }, { rechazada: false }, 'draft', false],
  ['voided, its money gone back', { status: 'cancelled' }, { devuelto: 5 }, 'cancelled', false],
])('%s', (_, documento, venta, estado, sobra) => {
  const rechazado = { id: 'd', status: 'rejected', mh_response: {}, mh_responded_at: '2026-12-01' };
  const sinDinero = { rechazada: true, documento: null, monto: 0, devuelto: 0 };
  expect(
    enSuVenta({
      documento: { ...rechazado, ...documento } as Documento,
      venta: { ...sinDinero, ...venta } as EstadoDeVenta,
    }),
  ).toMatchObject({ estado, sobra });
});

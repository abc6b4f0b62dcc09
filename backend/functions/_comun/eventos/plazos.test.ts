/*
 * Checks on both sides of several deadlines whether a document's term is over. Instants are
 * written in UTC but days count in El Salvador, six hours behind, so a last day ends at 05:59:59Z
 * of the next date.
 */
import { expect, test } from 'vitest';
import { plazoVencido } from './plazos';

const MEDICINAS = '21001';

// The third row is sealed at 04:00Z on 12 November, still 22:00 of the 11th there, so its three
// months end on 11 February.
test.each<[string, string, string, string, string | null, boolean]>([
  ['factura, last minute', '01', '2025-11-11T13:30:00Z', '2026-02-12T05:59:59Z', null, false],
  ['factura, a minute later', '01', '2025-11-11T13:30:00Z', '2026-02-12T06:00:00Z', null, true],
  ['sealed late in the evening', '11', '2025-11-12T04:00:00Z', '2026-02-12T12:00:00Z', null, true],
  ['medicines, two years', '01', '2024-11-11T13:30:00Z', '2026-11-11T20:00:00Z', MEDICINAS, false],
  ['medicines, over', '14', '2024-11-11T13:30:00Z', '2026-11-12T20:00:00Z', MEDICINAS, true],
  // May 2026 begins on a Friday: its tenth business day is Thursday 14.
  ['crédito fiscal, tenth day', '03', '2026-04-25T06:30:00Z', '2026-05-15T05:00:00Z', null, false],
  ['crédito fiscal, eleventh', '03', '2026-04-25T06:30:00Z', '2026-05-15T12:00:00Z', null, true],
  ['of December, into January', '05', '2025-12-31T18:00:00Z', '2026-01-14T18:00:00Z', null, false],
  [
    'medicines by crédito fiscal',
    '03',
    '2026-04-25T06:30:00Z',
    '2026-06-01T12:00:00Z',
    MEDICINAS,
    true,
  ],
])('%s', (_, tipo, sellado, ahora, actividad, vencido) => {
  expect(plazoVencido(tipo, sellado, actividad, new Date(ahora))).toBe(vencido);
});

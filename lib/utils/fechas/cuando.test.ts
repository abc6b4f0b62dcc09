import { expect, test } from 'vitest';
import { cuando } from './cuando';

// Late in the evening of the 9th in El Salvador, already the 10th in London.
const AHORA = '2026-01-10T03:00:00Z';

test.each([
  ['2026-01-09', 'hoy'],
  ['2026-01-09T05:59:00Z', 'ayer'],
  ['2026-01-03', 'hace 6 días'],
  ['2026-01-02', 'la semana pasada'],
  ['2025-12-27', 'la semana pasada'],
  ['2025-12-26', '26 dic 2025'],
  ['2026-01-11', '11 ene'],
  ['', ''],
])('%s reads "%s"', (momento, texto) => {
  expect(cuando(momento, AHORA)).toBe(texto);
});

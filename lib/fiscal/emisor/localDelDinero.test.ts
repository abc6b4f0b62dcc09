/*
 * Fixes the order in which `localDelDinero` looks for a place: assigned ones, then the named or
 * selected one, then a sole active one. The blank and the number 7 count as no assignment.
 */
import { expect, test } from 'vitest';
import { localDelDinero } from './localDelDinero';

test.each<[string, Parameters<typeof localDelDinero>[0], string | null]>([
  ['one of the own places', { asignados: ['A', 'B'], explicito: 'B' }, 'B'],
  ['never one of somebody else', { asignados: ['A', 'B'], explicito: 'C' }, 'A'],
  ['blanks assign nothing', { asignados: [' ', 7], explicito: ' C ' }, 'C'],
  ['the selected one', { seleccionado: 'S', activos: [{ id: 'A' }, { id: 'B' }] }, 'S'],
  ['the only one', { activos: [{ id: 'L' }] }, 'L'],
  ['not one of several', { activos: [{ id: 'A' }, { id: 'B' }] }, null],
  ['nothing known', {}, null],
])('%s', (_, candidatos, lugar) => expect(localDelDinero(candidatos)).toBe(lugar));

import { expect, test } from 'vitest';
import { planillaDelMes } from '@/lib/planilla/planillaDelMes';
import { relatoDeLaPlanilla } from './enPalabras';

test('the account of a payroll names four of those left out and five warnings', () => {
  const miembros = [...'ABCDEFGHIJK'].map((letra, i) => ({
    user_id: letra,
    full_name: letra,
    monthly_salary: i < 6 ? 500 : 0,
  }));
  const planilla = planillaDelMes(miembros, { mes: 3, anio: 2026, empleadosActivos: 11 });
  const bloques = relatoDeLaPlanilla({ month: 3, year: 2026 }, planilla).split('\n\n');
  expect(
    bloques.map((bloque) =>
      bloque
        .split('\n')
        .map((linea) => linea.split(':')[0])
        .join(),
    ),
  ).toEqual([
    'Planilla Marzo 2026 creada con 6 persona(s).',
    'No entraron,G,H,I,J',
    'Revisa,A,B,C,D,E,…y 1 más.',
  ]);
});

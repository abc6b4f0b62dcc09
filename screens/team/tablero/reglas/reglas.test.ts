import { expect, test } from 'vitest';
import { resumirDia } from '@/lib/caja/resumirDia';
import { contraAyer, peakHour } from './cifrasDelDia';
import { type EnElEquipo, horasPorPersona, porDepartamento } from './equipo';
import { rangoEnUso } from './rangoEnUso';

test('the day against yesterday, and its busiest hour in El Salvador', () => {
  expect(contraAyer(150, 120)?.texto).toBe('+25.0% contra ayer ($120.00)');
  expect(contraAyer(0, 8)?.texto).toBe('−100.0% contra ayer ($8.00)');
  expect(contraAyer(5, 0)).toBeNull();
  const pagos = ['03T01:10', '03T01:50', '02T15:00', '02T15:59', '02T13:00'].map((id) => ({
    id,
    created_at: `2026-03-${id}:00Z`,
  }));
  expect(peakHour(resumirDia({ dtes: [], pagos }))).toBe(9);
});

test('the range on show is the newest usable one, else one that only lacks time', () => {
  const rango = (siguiente: number, vigencia_hasta: string | null) => ({
    rango_hasta: 9,
    siguiente,
    vigencia_hasta,
  });
  const [agotado, vencido, hastaHoy] = [
    rango(10, null),
    rango(1, '2026-03-01'),
    rango(9, '2026-03-02'),
  ];
  expect(rangoEnUso([agotado, vencido, hastaHoy], '2026-03-02')).toBe(hastaHoy);
  expect(rangoEnUso([agotado, vencido], '2026-03-02')).toBe(vencido);
  expect(rangoEnUso([agotado], '2026-03-02')).toBe(agotado);
});

test('departments by name, and hours also of those who have left', () => {
  const equipo = [null, 'Ventas', 'Cocina'].map(
    (department) => ({ companyUser: { department } }) as EnElEquipo,
  );
  expect(porDepartamento(equipo).map(({ nombre }) => nombre)).toEqual([
    'Cocina',
    'Ventas',
    'Sin Departamento',
  ]);
  const turno = (user_id: string, hasta: string) => ({
    user_id,
    clock_in: '2026-03-02T08:00Z',
    clock_out: `2026-03-02T${hasta}Z`,
  });
  expect(
    horasPorPersona([turno('a', '09:30'), turno('x', '12:00'), turno('a', '09:00')], { a: 'Ana' }),
  ).toMatchObject([
    { name: '?', hours: 4, entries: 1 },
    { name: 'Ana', hours: 2.5, entries: 2 },
  ]);
});

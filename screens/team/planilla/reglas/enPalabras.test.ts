import { expect, test } from 'vitest';
import { planillaDelMes } from '@/lib/planilla/planillaDelMes';
import { preguntaAlAprobar, relatoDeLaPlanilla } from './enPalabras';
import { horasSinPagar } from './horasSinPagar';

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

const turno = (dia: number, horas: number | null) => {
  const entrada = Date.parse(`2026-12-${dia}T08:00-06:00`);
  return {
    clock_in: new Date(entrada).toISOString(),
    clock_out: horas === null ? null : new Date(entrada + horas * 3_600_000).toISOString(),
  };
};
// In UTC the month is over by then.
const EN_DICIEMBRE = '2026-12-31T19:00-06:00';
const EN_ENERO = '2027-01-01T06:00-06:00';
const DESPUES = 'marcadas después de generarla';
const SIN_SALIDA = 'de un turno sin salida (Ana)';

// The payslip has the eight hours of the 28th.
test.each([
  ['all is paid', 'hourly', [], EN_ENERO, ''],
  ['the month goes on', 'hourly', [turno(31, null)], EN_DICIEMBRE, `las horas ${DESPUES}`],
  ['it went on', 'hourly', [turno(29, 1)], EN_ENERO, `las horas ${DESPUES}`],
  ['no clock-out', 'hourly', [turno(29, null)], EN_ENERO, `las horas ${SIN_SALIDA}`],
  ['both', 'hourly', [turno(29, null)], EN_DICIEMBRE, `las horas ${DESPUES} ni las ${SIN_SALIDA}`],
  ['a salary covers an ordinary day', 'monthly', [turno(29, 8)], EN_ENERO, ''],
  ['and no overtime', 'monthly', [turno(29, 9)], EN_ENERO, `las horas extra ${DESPUES}`],
])('who approves a payroll reads what it leaves out: %s', (_, pay_type, mas, ahora, faltan) => {
  const boleta = {
    user_id: 'ana',
    employee_name: 'Ana',
    pay_type,
    regular_hours: 8,
    overtime_hours: 0,
  };
  const horas = horasSinPagar(
    [boleta],
    { ana: [turno(28, 8), ...mas] },
    { month: 12, year: 2026 },
    new Date(ahora),
  );
  expect(preguntaAlAprobar(horas)).toBe(
    `Una vez aprobada no podrás editarla.${faltan && ` Ninguna planilla pagará ${faltan}.`} ¿Continuar?`,
  );
});

import { expect, test } from 'vitest';
import { horasQueFaltan } from './horasQueFaltan';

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
  ['all is paid', 'hourly', [], EN_ENERO, /^$/],
  [
    'the month goes on',
    'hourly',
    [turno(31, null)],
    EN_DICIEMBRE,
    `horas ${DESPUES}. Cuando termine`,
  ],
  ['it went on', 'hourly', [turno(29, 1)], EN_ENERO, `horas ${DESPUES}. Para pagarlas`],
  ['no clock-out', 'hourly', [turno(29, null)], EN_ENERO, `horas ${SIN_SALIDA}. Cuando anoten`],
  [
    'both',
    'hourly',
    [turno(29, null)],
    EN_DICIEMBRE,
    `horas ${DESPUES} ni las ${SIN_SALIDA}. Cuando`,
  ],
  ['a salary covers an ordinary day', 'monthly', [turno(29, 8)], EN_ENERO, /^$/],
  ['and no overtime', 'monthly', [turno(29, 9)], EN_ENERO, `horas extra ${DESPUES}.`],
])('what a payroll leaves out: %s', (_, pay_type, mas, ahora, frase) => {
  const boleta = {
    user_id: 'ana',
    employee_name: 'Ana',
    pay_type,
    regular_hours: 8,
    overtime_hours: 0,
  };
  const marcajes = { ana: [turno(28, 8), ...mas] };
  const faltan = horasQueFaltan([boleta], marcajes, { month: 12, year: 2026 }, new Date(ahora));
  expect(faltan).toMatch(frase);
});

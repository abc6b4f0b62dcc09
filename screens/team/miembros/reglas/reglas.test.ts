import { expect, test } from 'vitest';
import { formularioDe, leerFormulario } from './miembroEditable';
import { ayudaDelMinimo, pistaDeRenuncia, vistaPrevia } from './sueldo';

// Half past eleven on the night of 14 March in El Salvador.
const AHORA = new Date('2026-03-15T05:30:00Z');
const leer = (cambios: object) =>
  leerFormulario(
    { ...formularioDe(null), full_name: ' Ana Paz ', email: ' Ana@Ejemplo.test ', ...cambios },
    AHORA,
  );

test.each([
  [{ full_name: ' ', email: 'x', phone: '1' }, /nombre/],
  [{ email: 'ana@ejemplo', phone: '1' }, /no parece estar completo/],
  [{ phone: '8000-0000' }, /8 dígitos/],
  [{ dui: '0123' }, /dígito verificador/],
  [{ dui: '01234567-9' }, /dígito verificador/],
  [{ hire_date: '01/03/21' }, /día\/mes\/año/],
  [{ hire_date: '29/02/2023' }, /no existe/],
  [{ hire_date: '31/12/1949' }, /Revisa el año/],
  [{ hire_date: '15/03/2026' }, /futuro/],
  [{ hourly_rate: '2' }, /Escríbela como/],
])('%o is refused', (cambios, mensaje) => {
  expect(leer(cambios)).toMatchObject({ ok: false, mensaje: expect.stringMatching(mensaje) });
});

test('what is typed is stored in its one form', () => {
  expect(
    leer({
      phone: '7000-0000',
      dui: '01234567-8',
      hire_date: '14/03/2026',
      monthly_salary: '408,80',
    }),
  ).toMatchObject({
    columnas: {
      full_name: 'Ana Paz',
      email: 'ana@ejemplo.test',
      phone: '+50370000000',
      hire_date: '2026-03-14',
      monthly_salary: 408.8,
      hourly_rate: null,
    },
  });
});

test('preview and minimum wage take a fortnight’s pay twice', () => {
  expect(vistaPrevia({ pay_type: 'biweekly', monthly_salary: 400 })).toEqual({
    bruto: 'Sueldo bruto: $800.00',
    descuentos: '− AFP: -$58.00 · ISSS: -$24.00 · Renta: -$21.14',
    neto: 'Sueldo neto: $696.86',
    patrono: 'Costo patrono: AFP $70.00 + ISSS $60.00 = $130.00 extra',
  });
  expect(ayudaDelMinimo({ pay_type: 'biweekly', monthly_salary: 204.4 }).bajo).toBe(false);
  expect(ayudaDelMinimo({ pay_type: 'biweekly', monthly_salary: 200 }).texto).toContain(
    '$204.40 por quincena',
  );
});

test.each([
  [null, 310, /^No tiene fecha/],
  ['2020-09-01', null, /^No tiene salario/],
  ['2024-09-01', 310, /^Lleva 1 año/],
  ['2020-09-01', 310, /entre \$1,500\.00 y \$1,6\d\d\.\d\d por sus 5 año/],
])('resignation of somebody hired %s at %s a fortnight', (hire_date, monthly_salary, pista) => {
  expect(pistaDeRenuncia({ hire_date, monthly_salary, pay_type: 'biweekly' }, AHORA)).toMatch(
    pista,
  );
});

/*
 * Checks the payroll from hours to payslip with amounts worked out to the cent, then the
 * aguinaldo, the whole month, resignations and commissions. Most cases are tables in which each
 * row sits on or next to a limit, so a change of a comparison or of the order of rounding shows up
 * in a single row. Expected figures depend on the constants in `ley`, and have to be worked out
 * again when a rate or a minimum wage changes. Dates are built on the local clock, the same one
 * the hours are split by.
 */
import { describe, expect, test } from 'vitest';
import { aCentavos } from '@/lib/utils/dinero/centavos';
import { aguinaldoDe, sePuedePagarElAguinaldo } from './aguinaldo';
import { calcularNomina } from './calcularNomina';
import { comisionDe, ventasPorVendedor } from './comisiones';
import { pagoDeHorasExtra, repartirHoras } from './horasTrabajadas';
import { type MiembroPorPagar, NOMINA_MENSUAL, planillaDelMes } from './planillaDelMes';
import { prestacionPorRenuncia, puedeDiferirElPago } from './renuncia';
import { recalculo, retencionOrdinaria } from './retencion';

/** On the device's clock: a time without zone is read as local. */
const marca = (dia: number, hora: string, horas: number) => {
  // The day is padded to two digits because the date format needs them.
  const entrada = new Date(`2025-11-${String(dia).padStart(2, '0')}T${hora}`);
  return {
    clock_in: entrada.toISOString(),
    clock_out: new Date(+entrada + horas * 3_600_000).toISOString(),
  };
};

describe('hours', () => {
  // Each row expects ordinary, extra and extra night hours. From 22:00, nine hours include eight
  // of night, so the day has 7 ordinary hours and both extra ones count as night. From 10:50 the
  // quarter that starts at 18:50 is still day, which leaves just the one from 19:05 as night. A
  // mark of no length and one without clock-out add nothing.
  test.each([
    ['a night of nine hours', [marca(4, '22:00', 9)], [7, 2, 2]],
    ['exactly four night hours', [marca(4, '14:00', 9)], [8, 1, 1]],
    ['a quarter more', [marca(4, '14:00', 9.25)], [7, 2.25, 2.25]],
    ['quarters count from the clock-in', [marca(4, '10:50', 8.5)], [8, 0.5, 0.25]],
    ['two marks of one date', [marca(4, '07:00', 5), marca(4, '13:00', 4)], [8, 1, 0]],
    ['the same on two dates', [marca(4, '07:00', 5), marca(5, '13:00', 4)], [9, 0, 0]],
    [
      'open and empty marks',
      [marca(4, '07:00', 0), { ...marca(5, '07:00', 5), clock_out: null }],
      [0, 0, 0],
    ],
  ])('%s', (_, marcas, [ordinarias, extra, extraNocturnas]) => {
    expect(repartirHoras(marcas)).toMatchObject({ ordinarias, extra, extraNocturnas });
  });

  test('overtime is paid double, at night two and a half times', () => {
    // 600 / 30 / 8 gives a basic hour of 2.50.
    const pagar = (extra: number, extraNocturnas: number, monthly_salary = 600) =>
      pagoDeHorasExtra({ extra, extraNocturnas }, { monthly_salary }, 30);
    expect(pagar(3, 0)).toEqual({ monto: 15, horaBasica: 2.5, avisos: [] });
    // 2 × 2.50 × 1.25 × 2. The notice appears because the basic hour was taken from a day of 8
    // hours and not 7.
    expect(pagar(2, 2)).toMatchObject({ monto: 12.5, avisos: [expect.stringContaining('PISO')] });
    // A salary of 0 counts as none: there is no basic hour, so nothing is paid and the notice says
    // why.
    expect(pagar(2, 0, 0)).toMatchObject({
      monto: 0,
      avisos: [expect.stringContaining('Art. 142')],
    });
  });
});

describe('one person’s pay', () => {
  // After the salary come ISSS and AFP, employee before employer, then tax, net and employer cost.
  // 300 is below the floor, so its AFP equals that of 408.80. 1200 is above the ISSS cap, so its
  // ISSS equals that of 3000. For 700 the tax base is 628.25: 17.67 + 7.83 − 13.33 = 12.17.
  test.each([
    [408.8, 12.26, 30.66, 29.64, 35.77, 0, 366.9, 475.23],
    [300, 9, 22.5, 29.64, 35.77, 0, 261.36, 358.27],
    [700, 21, 52.5, 50.75, 61.25, 12.17, 616.08, 813.75],
    [800, 24, 60, 58, 70, 21.14, 696.86, 930],
    [1200, 30, 75, 87, 105, 97.55, 985.45, 1380],
    [3000, 30, 75, 217.5, 262.5, 502.89, 2249.61, 3337.5],
  ])('a salary of %d', (salarioOrdinario, ...cifras) => {
    const n = calcularNomina({ salarioOrdinario }, NOMINA_MENSUAL);
    expect([
      n.isssEmpleado,
      n.isssPatrono,
      n.afpEmpleado,
      n.afpPatrono,
      n.isr,
      n.netoAPagar,
      n.costoTotalPatrono,
    ]).toEqual(cifras);
  });

  // 550 is still exempt and one cent more enters the second bracket: 17.67 − 13.33 = 4.34. For the
  // fortnight 8.83 + 2.50 − 6.67 = 4.66, and for the week 4.42 + 1.25 − 3.33 = 2.34.
  test.each([
    [550, 'mensual', 0],
    [550.01, 'mensual', 4.34],
    [758.33, 'mensual', 25.17],
    [758.34, 'mensual', 38.5],
    [300, 'quincenal', 4.66],
    [150, 'semanal', 2.34],
  ] as const)('a base of %d, %s, is withheld %d', (base, periodo, retencion) => {
    expect(retencionOrdinaria(base, periodo).retencion).toBe(retencion);
  });

  test('a taxed aguinaldo is withheld by itself, or with the salary when alone it would be exempt', () => {
    const en = (ejercicio: number) =>
      calcularNomina(
        { salarioOrdinario: 700, aguinaldo: 1700 },
        { ...NOMINA_MENSUAL, ejercicio, empleadosDeLaEmpresa: 10 },
      );
    // The 882.40 above the exemption pays 50.91 by itself, and the salary pays 12.17. INCAF is 1 %
    // of the 700, without the aguinaldo.
    expect(en(2024)).toMatchObject({
      isr: 63.08,
      incaf: 7,
      detalle: { aguinaldoExento: 817.6, avisos: [] },
    });
    // The 200 taxed would be exempt alone, so it joins the 628.25 of the salary: 17.67 + 27.83 on
    // 828.25, a base too high for the deduction.
    expect(en(2025)).toMatchObject({
      isr: 45.5,
      detalle: { aguinaldoGravado: 200, seSumoLaExtraordinaria: true },
    });
  });

  // 4600 exceeds half of 9100, so it gets no deduction: 106.20 + 130.00 − 50.00. In the last row
  // more was withheld than is due, and the result stops at 0 instead of going negative.
  test.each([
    ['junio', 4000, 50, 46.2],
    ['junio', 4600, 50, 186.2],
    ['diciembre', 8000, 120, 72.12],
    ['diciembre', 8000, 500, 0],
  ] as const)(
    'recalculation of %s on %d',
    (mes, gravadasAcumuladas, retencionesPrevias, aRetener) => {
      expect(recalculo({ mes, gravadasAcumuladas, retencionesPrevias })).toMatchObject({
        aRetener,
        diferenciaNegativa: aRetener === 0,
      });
    },
  );
});

describe('aguinaldo', () => {
  const minimo = { monthly_salary: 408.8 };
  // Columns are days, amount and number of notices. Less than a year is paid in proportion: 1 July
  // to 12 December is 165 days, 165 / 365 × 15 = 6.78. The fortnight's 250 is doubled before
  // dividing by 30, and 1.50 an hour gives 12.00 a day, which is raised to the minimum of 13.44.
  // 30 February is no date and gives nothing; an empty contract keeps its days but has no amount.
  test.each([
    ['2020-03-01', minimo, 19, 258.97, 0],
    ['2025-07-01', minimo, 6.78, 92.41, 1],
    ['2022-12-13', minimo, 15, 204.45, 0],
    ['2022-12-12', minimo, 19, 258.97, 0],
    ['2010-01-15', { pay_type: 'biweekly', monthly_salary: 250 }, 21, 350.07, 0],
    ['2024-02-29', { pay_type: 'hourly', hourly_rate: 1.5 }, 15, 201.6, 1],
    ['2025-12-12', minimo, 0.04, 0.55, 1],
    ['2025-12-13', minimo, 0, 0, 1],
    ['2025-02-30', minimo, 0, 0, 1],
    ['2020-03-01', {}, 19, 0, 1],
  ])('hired %s with %o', (fechaIngreso, contrato, dias, monto, avisos) => {
    const aguinaldo = aguinaldoDe({ contrato, fechaIngreso, ejercicio: 2025 });
    expect(aguinaldo).toMatchObject({ dias, monto, corresponde: dias > 0 });
    expect(aguinaldo.avisos).toHaveLength(avisos);
  });

  test('is paid in December, and from October in the years that allow it', () => {
    // September 2026 is one month too early even in a year with early payment, and 2031 has no
    // entry and falls back to December.
    const meses = [
      [10, 2025],
      [9, 2026],
      [11, 2024],
      [12, 2031],
    ] as const;
    expect(meses.map(([mes, anio]) => sePuedePagarElAguinaldo(mes, anio))).toEqual([
      true,
      false,
      false,
      true,
    ]);
  });
});

describe('the month', () => {
  const noviembre = { mes: 11, anio: 2025, empleadosActivos: 3 };
  // The spread goes last so that a case can replace the hire date, or the account with null.
  const miembro = (user_id: string, mas: MiembroPorPagar): MiembroPorPagar => ({
    user_id,
    full_name: user_id,
    hire_date: '2020-03-01',
    ...mas,
  });

  test('pays by the hour, the fortnight and the month, and says who is left out', () => {
    // The member without an account, the one with an hourly rate but no hourly pay type, and the
    // one hired the month after are expected among the excluded.
    const { renglones, excluidos, avisos, aguinaldo } = planillaDelMes(
      [
        miembro('Hora', { pay_type: 'hourly', hourly_rate: 2 }),
        miembro('Quincena', { pay_type: 'biweekly', monthly_salary: 250, hire_date: '2025-11-30' }),
        miembro('Mes', { monthly_salary: 600 }),
        miembro('Nueva', { user_id: null, monthly_salary: 600 }),
        miembro('Gratis', { hourly_rate: 3 }),
        miembro('Futura', { monthly_salary: 600, hire_date: '2025-12-01' }),
      ],
      {
        ...noviembre,
        marcajes: {
          Hora: Array.from({ length: 20 }, (_, i) => marca(i + 3, '07:00', 9)),
          Mes: [marca(4, '07:00', 10)],
        },
        incluirAguinaldo: true,
        yaCobraronAguinaldo: ['Hora'],
      },
    );
    // Twenty days of 9 hours at 2.00 pay 320 plus 80 of overtime, and the AFP is 7.25 % of those
    // 400. The second was hired 13 days before the cut-off, so gets 0.53 days at 16.67. The third
    // has two extra hours, 10.00, and 19 days at 20.00.
    expect(renglones).toMatchObject([
      { regular_hours: 160, overtime_pay: 80, afp_employee: 29, aguinaldo: 0, net_pay: 359 },
      { gross_salary: 500, aguinaldo: 8.84 },
      { gross_salary: 610, aguinaldo: 380, total_gross: 990 },
    ]);
    // The hourly member has already been paid the aguinaldo and is not counted: 8.84 + 380.00.
    expect(aguinaldo).toEqual({ personas: 2, monto: 388.84, habilitado: true });
    expect(excluidos.map(({ motivo }) => motivo)).toEqual([
      'no tiene cuenta vinculada: pídele que entre una vez a la app',
      'no tiene sueldo configurado',
      'entró después de ese mes',
    ]);
    // Three words identify each notice and its order without tying the test to the full text.
    expect(avisos.map((aviso) => aviso.split(' ').slice(0, 3).join(' '))).toEqual([
      'Hora: cobra por',
      'Hora: Exento hasta',
      'Quincena (aguinaldo): No',
      'Quincena: Exento hasta',
      'Mes: Exento hasta',
    ]);
  });

  test('says who worked at night and on holidays', () => {
    // A works 7 ordinary night hours on the first shift and 3 on the second. That first shift runs
    // past midnight into the holiday, so the holiday counts although the clock-in was the day
    // before. B works on the holiday itself. C stops at 19:00, before any night, and the open mark
    // does not count as work.
    const { sinRecargo } = planillaDelMes(
      [...'ABC'].map((quien) => miembro(quien, { monthly_salary: 600 })),
      {
        ...noviembre,
        marcajes: {
          A: [marca(1, '20:00', 8), marca(4, '15:00', 10)],
          B: [marca(1, '11:00', 8), marca(2, '08:00', 1)],
          C: [marca(1, '08:00', 11), { ...marca(2, '07:00', 5), clock_out: null }],
        },
      },
    );
    // Overtime at night is paid with its surcharge.
    expect(sinRecargo).toEqual([
      { nombre: 'A', horasDeNoche: 10, asuetos: ['Dos de noviembre'] },
      { nombre: 'B', horasDeNoche: 0, asuetos: ['Dos de noviembre'] },
      { nombre: 'C', horasDeNoche: 0, asuetos: [] },
    ]);
  });

  test('pays no aguinaldo out of its months', () => {
    const planilla = planillaDelMes([miembro('Mes', { monthly_salary: 600 })], {
      ...noviembre,
      mes: 9,
      incluirAguinaldo: true,
    });
    expect(planilla.aguinaldo).toEqual({ personas: 0, monto: 0, habilitado: false });
    expect(planilla.avisos[0]).toMatch(/^El aguinaldo de 2025 no se puede pagar/);
  });

  test('whatever the pay, earned is net plus deductions and totals are the items’ sums', () => {
    let semilla = 7;
    // A generator with a fixed seed: each run builds the same members, so a failure can be
    // repeated. The product stays below 2^53 and is therefore exact.
    const azar = (hasta: number) => (semilla = (semilla * 48_271) % 2_147_483_647) % hasta;
    const miembros = Array.from({ length: 300 }, (_, i) =>
      miembro(`${i}`, {
        pay_type: (['monthly', 'biweekly', 'hourly'] as const)[i % 3],
        monthly_salary: (1 + azar(400_000)) / 100,
        hourly_rate: (1 + azar(2_000)) / 100,
      }),
    );
    // Shifts last from 0 to 899 minutes and start off the quarter hour, so some are empty and
    // others go past midnight. The index as key matches the `user_id` given above.
    const marcajes = Object.fromEntries(
      miembros.map((_, i) => [i, [marca(4, '13:07', azar(900) / 60)]]),
    );
    const { renglones, totales } = planillaDelMes(miembros, {
      ...noviembre,
      marcajes,
      incluirAguinaldo: true,
    });
    // Adds whole cents, since sums of dollars with decimals could differ in the last digits and
    // fail for no reason.
    const suma = (montos: number[]) => montos.reduce((total, monto) => total + aCentavos(monto), 0);
    // Holds for each payslip, not just for the totals, so opposite errors in two people cannot
    // cancel out.
    for (const r of renglones)
      expect(suma([r.net_pay, r.isss_employee, r.afp_employee, r.isr_withheld])).toBe(
        suma([r.gross_salary, r.aguinaldo]),
      );
    expect(suma([totales.total_net])).toBe(suma(renglones.map((r) => r.net_pay)));
    expect(
      suma([
        totales.total_net,
        totales.total_isss_employee,
        totales.total_afp_employee,
        totales.total_isr,
      ]),
    ).toBe(suma([totales.total_gross]));
  });
});

describe('resignation', () => {
  // Five years at 20 a day pay 5 × 15 × 20 = 1500. A day short of two years pays nothing. 40 a day
  // is limited to twice the minimum of 13.44, and 10 is raised to it: 2 × 15 × 26.88 = 806.40 and
  // 2 × 15 × 13.44 = 403.20. From 29 February, the 28th does not yet complete the second year.
  test.each([
    ['2020-01-15', '2025-07-15', 20, 5, 1500, ['Quedan 181', 'Se paga']],
    ['2020-01-15', '2022-01-14', 20, 1, 0, ['El Art.']],
    ['2020-01-15', '2022-01-15', 40, 2, 806.4, ['El salario', 'Se paga']],
    ['2020-01-15', '2022-01-15', 10, 2, 403.2, ['El salario', 'Se paga']],
    ['2020-01-15', '2022-01-15', null, 2, 0, ['No hay', 'Se paga']],
    ['2020-02-29', '2022-02-28', 20, 1, 0, ['El Art.']],
  ])('from %s to %s at %s a day', (desde, hasta, salarioDiario, anios, monto, avisos) => {
    const prestacion = prestacionPorRenuncia({
      salarioDiario,
      fechaIngreso: new Date(`${desde}T00:00`),
      fechaRenuncia: new Date(`${hasta}T00:00`),
      sector: 'comercioYServicios',
    });
    expect(prestacion).toMatchObject({ aniosCompletos: anios, montoPorAniosCompletos: monto });
    expect(prestacion.avisos.map((aviso) => aviso.split(' ', 2).join(' '))).toEqual(avisos);
    // The 181 days left over add 181 / 365 × 300 = 148.77. With precision 0 the comparison allows
    // a difference of less than half a dollar.
    if (anios === 5) expect(prestacion.montoConFraccion).toBeCloseTo(1648.77, 0);
  });

  // Columns are workers, resignations in the month, resignations in the year and the percentage
  // expected in the reason. 3 of 100 reach 3 % in the month; 10 of 99 pass 10 % in the year and 9
  // of 99 do not.
  test.each([
    [9, 9, 9, null],
    [100, 3, 3, '3%'],
    [99, 2, 10, '10%'],
    [99, 2, 9, null],
  ])(
    'deferral with %d workers',
    (trabajadoresCotizantes, renunciasEnElMes, renunciasEnElAnio, umbral) => {
      const { motivo } = puedeDiferirElPago({
        trabajadoresCotizantes,
        renunciasEnElMes,
        renunciasEnElAnio,
      });
      // Takes the first percentage out of the text; without a reason, or without a figure in it,
      // the result is null.
      expect(motivo?.match(/\d+%/)?.[0] ?? null).toBe(umbral);
    },
  );
});

test('commissions follow each document’s sign and never go below 0', () => {
  const de = (created_by_user_id: string, document_type: string, total: number) => ({
    created_by_user_id,
    document_type,
    total,
  });
  // For ana, 1000 + 300 − 50 leaves 1250 in two documents; types 14 and 04 are no sale and change
  // neither figure.
  const ventas = ventasPorVendedor([
    de('ana', '01', 1000),
    de('ana', '03', 300),
    de('ana', '05', 50),
    de('ana', '14', 900),
    de('ana', '04', 900),
    de('luis', '05', 80),
  ]);
  // 2 % of 1250 is 25, and below it two documents at 1.50 are 3. For luis the credit note alone
  // leaves −80, and 2 % of it, −1.60, is raised to 0.
  expect(comisionDe({ mode: 'percent_sales', rate: 2 }, ventas.get('ana'))).toBe(25);
  expect(comisionDe({ mode: 'flat_per_invoice', rate: 1.5 }, ventas.get('ana'))).toBe(3);
  expect(comisionDe({ mode: 'percent_collected', rate: 2 }, ventas.get('luis'))).toBe(0);
});

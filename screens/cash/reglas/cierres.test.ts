import { expect, test } from 'vitest';
import type { Cierre } from '@/lib/caja/cierre';
import { fechaElegida } from './fechasDelCierre';
import {
  camposDelCierre,
  conMonto,
  conOtraCaja,
  formularioDeCierre,
  revisarNumeros,
} from './formularioDeCierre';
import { diferenciaDelMes, mesesDelHistorial } from './mesesDelHistorial';

const HOY = '2026-03-10';
const unCierre = (cambios: Partial<Cierre>) =>
  ({
    fecha: '2026-03-02',
    venta_gravada: 10,
    efectivo: 10,
    efectivo_contado: null,
    ...cambios,
  }) as Cierre;

test('figures calculated for one drawer do not go along to another, what was typed does', () => {
  const abierto = formularioDeCierre(
    { prefillEfectivo: '80.00', prefillFondo: '20.00' },
    HOY,
    'casa',
  );
  const tocado = conMonto(abierto, 'fondo_inicial', '1,000');
  expect(conOtraCaja(tocado, { lugar: 'casa' }).montos.efectivo).toBe('80.00');
  for (const cambio of [{ lugar: 'sucursal' }, { fecha: '2026-03-09' }])
    expect(camposDelCierre(conOtraCaja(tocado, cambio), null)).toMatchObject({
      efectivo: 0,
      fondo_inicial: 1000,
      tipo_documento: null,
    });
});

test("sales that have their own documents are not declared as a register's tickets", () => {
  const abierto = formularioDeCierre({ prefillVentaGravada: '80.00' }, HOY, 'casa');
  const deCaja = { ...abierto, tipo: '97' as const };
  const vendido = [abierto, deCaja, conMonto(deCaja, 'venta_gravada', '113')].map(
    (f) => camposDelCierre(f, { del: '1', al: '20' }).venta_gravada,
  );
  expect(vendido).toEqual([80, 0, 113]);
});

test('an edit keeps a close where it is, and a drawer that balances after all carries no excuse', () => {
  const editCierre = unCierre({
    location_id: null,
    tipo_documento: '97',
    doc_del: 'A-007',
    doc_al: '000',
    efectivo_contado: 10,
    notas: 'Lluvia',
  });
  const f = {
    ...formularioDeCierre({ editCierre }, HOY, 'casa'),
    porPiezas: false,
    explicacion: 'No sé',
  };
  expect(f.aMano).toEqual({ del: '7', al: '0' });
  expect(camposDelCierre(f, f.aMano)).toMatchObject({
    location_id: null,
    tipo_documento: '97',
    notas: 'Lluvia',
  });
  expect(camposDelCierre({ ...f, totalContado: '7.5' }, null).notas).toBe(
    'Diferencia de caja ($-2.50): No sé · Lluvia',
  );
});

test.each([
  ['', '', true],
  ['9', '10', true],
  ['5', '', false],
  ['10', '9', false],
])('receipts from "%s" to "%s" pass: %s', (del, al, sirven) => {
  expect(revisarNumeros({ del, al }).sirven).toBe(sirven);
});

test('a chosen day exists and has come', () => {
  expect(fechaElegida({ anio: 2025, mes: 4, dia: 31 }, HOY)).toBe('2025-04-30');
  expect(fechaElegida({ anio: 2026, mes: 12, dia: 1 }, HOY)).toBe(HOY);
});

test('a month: the open day is in its total, and a day that nobody counted did not balance', () => {
  const cierres = [
    unCierre({ efectivo_contado: 15 }),
    unCierre({ efectivo_contado: 7.5 }),
    unCierre({}),
    unCierre({ fecha: '2026-02-28' }),
  ];
  const enCurso = { cantidad: 1, venta_gravada: 4.2 };
  const meses = mesesDelHistorial({ cierres, hoy: HOY, enCurso });
  expect(
    meses.map((m) => [
      m.label,
      m.total,
      m.contados,
      m.rows.length,
      m.conFalta,
      diferenciaDelMes(m),
    ]),
  ).toEqual([
    ['Marzo 2026', 34.2, 2, 3, 1, '+$2.50'],
    ['Febrero 2026', 10, 0, 1, 0, 'Sin contar'],
  ]);
  expect(mesesDelHistorial({ cierres, hoy: '2026-03-02', enCurso })[0]).toMatchObject({
    abierto: null,
    total: 30,
  });
});

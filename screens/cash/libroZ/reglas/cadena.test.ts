/*
 * Pins down the rules for chaining cuts and for examining a typed one, mostly through tables whose
 * rows vary one base case. The chain tests compare a cut with the one before it and group a book
 * by place and register; the form tests change fields of a cut whose figures agree. `HOY` is
 * passed in as the current day, so the results don't depend on the clock.
 */
import { expect, test } from 'vitest';
import { cadenaDelLibro, revisarContraElAnterior } from './cadena';
import { type Escrito, enBlanco, examinar, filaDelCorte } from './formulario';

const HOY = '2026-08-19';
const corte = (docDel: number, docAl: number, numeroZ: number | null) => ({
  docDel,
  docAl,
  numeroZ,
  fecha: HOY,
});

// Worked from 100–200: starting at 202 leaves 202 - 200 - 1 = 1 ticket missing, and 150–250 shares
// 150 to 200, which is 51 tickets. Z 148 skips 148 - 145 - 1 = 2 cuts, while a repeated 145 gives
// -1.
test.each([
  [corte(201, 250, 146), 'continuo', /terminó en 200 y éste arranca en 201\. Corte Z 146\.$/],
  [corte(202, 250, null), 'hueco', /^Faltan 1 tiquete entre/],
  [corte(201, 250, 148), 'hueco', /^Y 2 cortes Z no están en el libro\.$/],
  [corte(150, 250, 140), 'imposible', /150–200 .* Son 51 tiquetes repetidos\.$/],
  [corte(90, 100, 146), 'imposible', /100–100 .* Son 1 tiquete repetido\.$/],
  [corte(201, 250, 145), 'imposible', /El contador de la caja no retrocede/],
  [corte(1, 99, 144), 'fuera_de_orden', /va antes del último/],
])('after tickets 100 to 200 of Z 145 comes %o', (siguiente, continuidad, dice) => {
  expect(revisarContraElAnterior(corte(100, 200, 145), siguiente)).toMatchObject({
    continuidad,
    dice: expect.stringMatching(dice),
    avisoDeFecha: null,
  });
});

test('each place and register has a chain of its own', () => {
  // Ticket 16 is listed before ticket 1, so the chain has to order itself: 16 - 10 - 1 = 5 tickets
  // and 3 - 1 - 1 = 1 cut are missing.
  const cadenas = cadenaDelLibro([
    { ...corte(16, 20, 3), caja: '01', locationId: 'centro', fecha: '2026-08-18' },
    { ...corte(1, 10, 1), caja: '01', locationId: 'norte' },
    { ...corte(1, 10, 1), caja: '01', locationId: 'centro' },
    corte(1, 10, null),
  ]);
  expect(cadenas).toMatchObject([
    { caja: null },
    { locationId: 'centro', tiquetesSinDeclarar: 5, cortesSinRegistrar: 1, hayImposible: false },
    { locationId: 'norte', hayImposible: false },
  ]);
  expect(cadenas[1]!.eslabones[1]!.revision.avisoDeFecha).toMatch(/la fecha retrocede/);
});

const escrito = (cambios: Partial<Escrito>): Escrito => ({
  ...enBlanco(HOY),
  docDel: '1',
  docAl: '10',
  cantidad: '10',
  ventaGravada: '1,130',
  iva: '130',
  ...cambios,
});

// Ten tickets fit in 1–10, so a count of 9 only withholds the verdict, while 11 is an error.
test.each([
  [{}, { veredicto: 'verificado', baseGravada: 1000 }],
  [{ iva: '' }, { veredicto: 'revisar', faltaElIva: true, incompleto: false }],
  [{ cantidad: '9' }, { veredicto: 'revisar', incompleto: false }],
  [{ fecha: '2026-08-20' }, { veredicto: 'revisar', incompleto: false }],
  [{ cantidad: '11' }, { incompleto: true }],
  [{ fecha: '2026-02-31' }, { incompleto: true }],
  [{ fecha: '19/08/2026' }, { incompleto: true }],
  [{ ventaExenta: '-5.00' }, { incompleto: true }],
])('a cut typed with %o', (cambios, examen) => {
  expect(examinar(escrito(cambios), null, HOY)).toMatchObject(examen);
});

test('a day without taxed sales needs no question and is stored with a base of 0', () => {
  // The `0` has to be typed: an empty taxed figure would leave the cut incomplete.
  const dia = escrito({ ventaGravada: '0', iva: '', ventaExenta: '7,50' });
  const examen = examinar(dia, null, HOY);
  expect(examen.faltaElIva).toBe(false);
  expect(filaDelCorte(dia, examen, null)).toMatchObject({
    base_gravada: 0,
    venta_exenta: 7.5,
    iva: null,
  });
});

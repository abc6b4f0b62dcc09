/*
 * Feeds days of a register, told by Z cuts and by cash closes, through `unirFuentes`, which
 * settles which of the two stands for a day, and then through `proyectarLibro`, which turns those
 * days into items. The cases turn on three things: the place, the day and the ticket numbers that
 * a cut and a close share. The days are plain objects built by `dia`, so a case names just the
 * fields it changes.
 */
import { describe, expect, test } from 'vitest';
import {
  baseDelCorte,
  diaDeLaCinta,
  type Fuente,
  proyectarLibro,
  unirFuentes,
} from './proyectarLibro';

/**
 * A day that can be declared as it stands: 113 with the VAT inside makes a base of 100. One ticket
 * number is a number and the other text with spaces around it, so both forms are read.
 */
const dia = (cambios: Partial<Fuente> = {}): Fuente => ({
  fecha: '2026-08-19',
  docDel: 1,
  docAl: ' 40 ',
  cantidad: 40,
  ventaGravada: 113,
  ventaExenta: 0,
  ventaNoSujeta: 0,
  gravadaEsBruta: true,
  ...cambios,
});

// A settled `baseGravada` wins over the sales: 88.5 stands though 113 was sold. Not knowing about
// the VAT matters only when there is something to split, so sales of 0 still give 0.
test.each<[Partial<Fuente>, number | null]>([
  [{}, 100],
  [{ gravadaEsBruta: false }, 113],
  [{ baseGravada: 88.5 }, 88.5],
  [{ gravadaEsBruta: null }, null],
  [{ gravadaEsBruta: null, ventaGravada: 0 }, 0],
])('the base of %j is %s', (cambios, base) => {
  expect(baseDelCorte(dia(cambios))).toBe(base);
});

test.each([
  ['centro', 'centro', 1],
  ['centro', null, 1],
  [null, 'playa', 1],
  ['centro', 'playa', 2],
])('a cut at %s and a close at %s of one day are declared as %d', (deCorte, deCierre, cuantos) => {
  // This close bears the same tickets 1–40 as the cut, one day earlier. It stays because a cut
  // that met the close of its own day is no longer offered to other days; hence the `cuantos + 1`
  // below.
  const antes = dia({ fecha: '2026-08-18', locationId: deCierre });
  const corte = dia({ locationId: deCorte, deDonde: 'Caja 01' });
  const { cortes, desplazadas } = unirFuentes([corte], [antes, dia({ locationId: deCierre })]);
  expect(cortes.slice(0, 2)).toEqual([antes, corte]);
  expect(cortes).toHaveLength(cuantos + 1);
  expect(desplazadas).toEqual(cuantos === 1 ? ['2026-08-19'] : []);
});

test('a close without a ticket in common with the cut keeps that day back, and no other', () => {
  const corte = dia({ docDel: 1001, docAl: 1050, locationId: 'centro' });
  const cierre = dia({ docDel: '0001', docAl: '0040', locationId: 'centro' });
  // Tickets 41–80 of the next day have no close against them, so this day must go through while
  // the 19th waits.
  const otroDia = dia({ fecha: '2026-08-20', docDel: 41, docAl: 80 });
  const proyectar = (...cortes: Fuente[]) =>
    proyectarLibro(unirFuentes([...cortes, otroDia], [cierre]).cortes);
  expect(proyectar(corte)).toMatchObject({
    items: [{ fechaEmision: '2026-08-20' }],
    enDuda: ['2026-08-19'],
    rechazados: [],
  });
  // The other register's cut was missing: now the close tells what it tells.
  const suCorte = dia({ locationId: 'centro' });
  // 1–40 now has a cut that replaces the close. No close is left alone on the 19th, so both cuts
  // and the other day become items.
  expect(proyectar(corte, suCorte)).toMatchObject({ items: { length: 3 }, enDuda: [] });
});

describe('a tape captured on a later day', () => {
  const cierre = dia({ fecha: '2026-08-27', docDel: '0100', docAl: '0150' });
  const delDiaSiguiente = dia({ fecha: '2026-08-28', docDel: '151', docAl: '200' });
  // It bears the tickets of the close of the 27th under the date of the 28th. The closes write
  // their numbers as text, some with leading zeros, and must still match these.
  const cinta = (cambios: Partial<Fuente> = {}) =>
    dia({ fecha: '2026-08-28', docDel: 100, docAl: 150, ...cambios });

  test.each<[string, Fuente, Fuente[], string[]]>([
    ['takes the place of its close', cinta(), [cierre, delDiaSiguiente], ['28 100', '28 151']],
    ['does so in the next month', cinta({ fecha: '2026-09-01' }), [cierre], []],
    ['not after eight days', cinta({ fecha: '2026-09-04' }), [cierre], ['27 0100']],
    [
      'not at another place',
      cinta({ locationId: 'a' }),
      [dia({ ...cierre, locationId: 'b' })],
      ['27 0100', '28 100'],
    ],
    [
      'nor once that close is declared',
      cinta({ fecha: '2026-09-01' }),
      [{ ...cierre, declarado: true }],
      ['27 0100'],
    ],
    [
      'a register that begins anew each day',
      cinta(),
      [cierre, { ...cierre, fecha: '2026-08-28' }],
      ['27 0100', '28 100'],
    ],
  ])('%s', (_, corte, cierres, esperado) => {
    // With the month given, a tape of September is dropped from the answer but still takes the
    // place of the August close, which leaves that case empty. The labels keep the ticket as
    // written: `0100` is the close, `100` the tape.
    const { items, enDuda } = proyectarLibro(unirFuentes([corte], cierres, '2026-08').cortes);
    expect(items.map((uno) => `${uno.fechaEmision.slice(8)} ${uno.docDel}`)).toEqual(esperado);
    expect(enDuda).toEqual([]);
  });

  test('is offered the day of the close that holds its tickets', () => {
    // A shared ticket is enough here, unlike the exact match of first and last that replaces a
    // close: 100–149 falls within 100–150. The tape 100–160 also touches 151–200 of its own day,
    // and its own day wins.
    expect(diaDeLaCinta(cinta({ docAl: 149 }), [cierre, delDiaSiguiente])).toBe('2026-08-27');
    expect(diaDeLaCinta(cinta({ docDel: 151, docAl: 199 }), [cierre, delDiaSiguiente])).toBeNull();
    expect(diaDeLaCinta(cinta({ docAl: 160 }), [cierre, delDiaSiguiente])).toBeNull();
  });
});

test('days become items, and one that cannot be told is held back and adds nothing', () => {
  // The first two share a date and remain two items. The third has a blank last ticket and the
  // fourth an unknown VAT, so their sales are missing from the totals: 100 + 100 is 200, and 0.1 +
  // 0.2 comes to exactly 0.3.
  const { items, rechazados, ...totales } = proyectarLibro([
    dia({ deDonde: 'Caja 01', ventaExenta: 0.1, cantidad: 0 }),
    dia({ ventaExenta: 0.2, ventaNoSujeta: 5 }),
    dia({ fecha: '2026-08-20', docAl: ' ' }),
    dia({ fecha: '2026-08-21', gravadaEsBruta: null }),
  ]);
  expect(items[0]).toEqual({
    tipoDocumento: '97',
    numDocumento: null,
    fechaEmision: '2026-08-19',
    cantidad: 1,
    descripcion: 'Tiquetes 2026-08-19 — Caja 01',
    docDel: '1',
    docAl: '40',
    precioUni: 0,
    ventaNoSuj: 0,
    ventaExenta: 0.1,
    ventaGravada: 100,
  });
  expect(rechazados).toEqual([
    { fecha: '2026-08-20', motivo: expect.stringContaining('rango de tiquetes') },
    { fecha: '2026-08-21', motivo: expect.stringContaining('IVA adentro') },
  ]);
  expect(totales).toEqual({
    baseGravadaTotal: 200,
    exentaTotal: 0.3,
    noSujetaTotal: 5,
    superaElTope: false,
    enDuda: [],
  });
  const conTantos = (cuantos: number) => proyectarLibro(Array(cuantos).fill(dia())).superaElTope;
  // The limit itself still fits: 2000 items pass and 2001 are flagged.
  expect([2000, 2001].map(conTantos)).toEqual([false, true]);
});

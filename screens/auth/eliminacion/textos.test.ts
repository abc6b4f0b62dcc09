/*
 * Checks the deletion texts against a fixed clock: the days left with the sentence they lead to,
 * the local date, and the plurals and optional parts.
 */
import { expect, test } from 'vitest';
import { cuantoFalta, descargaLista, diasQueFaltan, fechaDeBorrado, loQueSeBorra } from './textos';

const AHORA = Date.parse('2026-12-26T18:00:00Z');
const en = (horas: number) => new Date(AHORA + horas * 3_600_000).toISOString();

// 36 hours are 1.5 days and round up to 2, 10 hours give 1, and 5 hours ago stops at 0. A missing
// date and an unreadable one both give null.
test.each([
  ['in 36 hours', en(36), 2, /^Faltan 2 días\. Pediste eliminarla: desde entonces tu negocio/],
  ['in 10 hours', en(10), 1, /^Faltan 1 día\./],
  ['passed', en(-5), 0, /^Se elimina hoy\./],
  ['not known', undefined, null, /^Si cambiaste de opinión/],
  ['no date', 'pronto', null, /^Si cambiaste de opinión/],
])('a deletion %s', (_, fecha, dias, texto) => {
  expect(diasQueFaltan(fecha, AHORA)).toBe(dias);
  expect(cuantoFalta(diasQueFaltan(fecha, AHORA), 'dueno')).toMatch(texto);
});

test('the date is El Salvador’s', () => {
  // El Salvador is six hours behind UTC, so this is still 23:59 on 5 March there.
  expect(fechaDeBorrado('2027-03-06T05:59:00Z')).toBe('5 de marzo de 2027');
  expect(fechaDeBorrado('pronto')).toBe('');
});

test('what is counted and named', () => {
  // A name made of blanks counts as none.
  expect(loQueSeBorra('dueno', ' ')[0]).toMatch(/^Tu negocio y todo/);
  expect(descargaLista({ documentos: 1, pdfs: 0, megas: 3 })).toBe(
    'Lista: 1 documento · 3 MB. El enlace dura 7 días.',
  );
  expect(descargaLista({ documentos: 40, pdfs: 38, megas: 3 })).toMatch(
    /^Lista: 40 documentos y 38 PDF · 3 MB/,
  );
});

import { expect, test } from 'vitest';
import { IDENTIDADES, revisarSolicitante } from './anulacion/solicitante';
import { cuentaRegresiva, relatoDelInforme } from './contingencia/enPalabras';
import { comoSePago, momento } from './detalle/enPalabras';
import { detalleDe, FILTROS, type FilaDeLista, filtrar, TODAS } from './lista/filas';
import { plazoDelReenvio } from './reenvio/rechazo';
import { cuentaDelRetorno } from './retorno/cuentaDelRetorno';

const HORA_MS = 3_600_000;
const INICIO = '2026-01-01T06:00:00Z';
const despues = (horas: number) => Date.parse(INICIO) + horas * HORA_MS;

test('moments are El Salvador’s, with their year when it is another', () => {
  expect(momento(INICIO, INICIO)).toBe('1 ene · 12:00 a. m.');
  expect(momento(despues(-1), INICIO)).toBe('31 dic 2025 · 11:00 p. m.');
  expect(momento(null, INICIO)).toBe('');
});

test('how a document was paid', () => {
  expect(comoSePago({ condicionOperacion: 2, pagos: [{ codigo: '13' }] })).toBe('Crédito');
  expect(
    comoSePago({
      condicionOperacion: 1,
      pagos: [
        { codigo: '01', montoPago: 10 },
        { codigo: '02', montoPago: 5 },
      ],
    }),
  ).toBe('Contado · Efectivo $10.00 + Tarjeta $5.00');
});

test.each([
  [18.2, /unas 5 h/],
  [23.5, /menos de una hora/],
  [24, /ya venció/],
])('%d hours after a refusal', (horas, texto) =>
  expect(plazoDelReenvio(INICIO, despues(horas))?.texto).toMatch(texto),
);

test.each([
  [0, '0123.4567 89', '01234567-8', '012345678'],
  [1, '06140101901011', '0614-010190-101-1', '06140101901011'],
  [1, '061401019', '0614-01019', null],
  [2, 'A 12.3-4', 'A123-4', 'A123-4'],
])('an identity of kind %d typed as %s', (i, escrito, visto, enviado) => {
  const clase = IDENTIDADES[i]!;
  const { solicitante, valido } = revisarSolicitante(' Ana ', clase, clase.filtrar(escrito));
  expect([clase.filtrar(escrito), valido ? solicitante.numDocumento : null]).toEqual([
    visto,
    enviado,
  ]);
});

test.each([
  [['0.10', '0.20'], 0.3, { total: 0.3, sePuede: true }],
  [['50', ''], 40, { disponible: 40, excede: true, recortado: true, sePuede: false }],
  [['1,000.01', '0'], 2000, { total: 1000.01, disponible: 1200, sePuede: true }],
  [['abc', '-5'], 40, { total: 0, sePuede: false }],
])('a return of %o where %d is left', (escritos, queda, cuenta) => {
  const lineas = escritos.map((escrito) => ({
    numItem: null,
    descripcion: '',
    cantidad: 1,
    monto: 600,
    marcada: true,
    escrito,
  }));
  expect(cuentaDelRetorno(lineas, queda, {}, [])).toMatchObject(cuenta);
});

test('a contingency against its 72 hours, and its report', () => {
  expect(cuentaRegresiva(INICIO, new Date(despues(71.5)))).toMatchObject({
    vencido: false,
    horas: 0,
    minutos: 30,
  });
  expect(cuentaRegresiva(INICIO, new Date(despues(73.25)))).toEqual({
    vencido: true,
    horas: 1,
    minutos: 15,
    avance: 1,
  });
  expect(relatoDelInforme({ total: 3, successful: 2, failed: 1 })).toContain(
    '2 de 3 documentos volvieron con sello; uno quedó sin sellar',
  );
});

test('the list’s chips take exact statuses, and its search the rows without a number', () => {
  const fila = (status: string, cambios = {}) =>
    ({
      status,
      client_name: 'Ana',
      control_number: null,
      document_type: '03',
      created_at: INICIO,
      retornoCount: 0,
      ...cambios,
    }) as FilaDeLista;
  const filas = ['signed', 'error', 'transitorio', 'anulado', 'cancelled', 'draft'].map((status) =>
    fila(status),
  );
  expect(FILTROS.map((filtro) => filtrar(filas, filtro, ' ').length)).toEqual([
    6, 0, 0, 1, 0, 0, 2, 0,
  ]);
  const numerada = fila('accepted', { control_number: 'DTE-03-M001P001-000000000000042' });
  expect(filtrar([...filas, numerada], TODAS, 'p001-')).toEqual([numerada]);
  expect(
    [detalleDe(numerada, '2026-05-01'), detalleDe(fila('draft'), '2027-01-01')].map((texto) =>
      texto.replace(/\s/g, ' '),
    ),
  ).toEqual(['CCF · N.º 42 · 1 ene', 'CCF · 1 ene 2026']);
});

/*
 * Pins down the rules behind the list of clients and the words that describe one client. The cases
 * share small rows built by `cliente`, and the searching and ordering cases also share one list,
 * which first passes through `prepararClientes`. Order and matches are compared by name alone, so
 * a failure reads as a list of people.
 */
import { expect, test } from 'vitest';
import type { Cliente } from '@/lib/api/filas';
import { cifraDeResumen, clienteDesde, identificadorDe } from './enPalabras';
import {
  buscarClientes,
  nuevosDeLaSemana,
  ordenarClientes,
  prepararClientes,
} from './listaDeClientes';

/**
 * The id is a copy of the name, and the changes are spread last, so they win over the defaults.
 * The cast lets a row leave out fields that its case doesn't need.
 */
const cliente = (cambios: Partial<Cliente>): Cliente =>
  ({
    id: cambios.name,
    is_favorite: false,
    nit: null,
    nrc: null,
    created_at: '2026-01-01T12:00:00Z',
    ...cambios,
  }) as Cliente;
const nombres = (lista: readonly { cliente: Cliente }[]) => lista.map((f) => f.cliente.name);

const CLIENTES = [
  cliente({ name: 'Tienda Ñanga', commercial_name: 'La Esquina', nrc: '98765-4' }),
  cliente({ name: 'José Rivas', nit: '045678903' }),
  cliente({ name: 'Ana', email: 'ana@CORREO.test' }),
  cliente({ name: 'Zoila', is_favorite: true }),
];

test.each([
  ['jose', ['José Rivas']],
  [' ESQUINA ', ['Tienda Ñanga']],
  ['@correo', ['Ana']],
  ['04567890-3', ['José Rivas']],
  ['9876', ['Tienda Ñanga']],
  ['  ', ['Tienda Ñanga', 'José Rivas', 'Ana', 'Zoila']],
  ['nadie', []],
])('searching for "%s" finds %j', (consulta, esperados) => {
  expect(nombres(buscarClientes(prepararClientes(CLIENTES), consulta))).toEqual(esperados);
});

test('favourites stand first, then who bought last, then the others by name', () => {
  const figuras = { facturado: 1, documentos: 1, compras: 1 };
  // The keys are names because `cliente` uses the name as the id. Ana and Zoila have no entry: one
  // comes last, the other first as a favourite.
  const resumenes = Object.fromEntries([
    ['José Rivas', { ...figuras, ultima: '2026-01-02T00:00:00-06:00' }],
    ['Tienda Ñanga', { ...figuras, ultima: '2026-03-02T00:00:00-06:00' }],
  ]);
  expect(nombres(ordenarClientes(prepararClientes(CLIENTES), resumenes))).toEqual([
    'Zoila',
    'Tienda Ñanga',
    'José Rivas',
    'Ana',
  ]);
});

// A blank NRC counts as none. Nine digits read as a DUI and fourteen as a NIT; ten are neither, so
// that row passes over its blank email to the phone.
test.each([
  [{ nrc: ' 98765-4 ', nit: '045678903' }, 'NRC 98765-4'],
  [{ nrc: ' ', nit: '045678903' }, 'DUI 04567890-3'],
  [{ nit: '06141007981031' }, 'NIT 0614-100798-103-1'],
  [{ nit: '0614100798', email: ' ', phone: '7000 0000' }, '7000 0000'],
  [{}, 'Sin datos fiscales'],
])('%j is told by "%s"', (datos, texto) => {
  expect(identificadorDe(cliente(datos))).toBe(texto);
});

test('a client counts since its first document when that is older than its row', () => {
  // 05:00 UTC on 1 March is still 23:00 on 28 February in El Salvador, six hours behind, hence
  // February.
  const ana = cliente({ created_at: '2026-03-01T05:00:00Z' });
  expect(clienteDesde(ana, { primera: null })).toBe('cliente desde febrero 2026');
  expect(clienteDesde(ana, { primera: '2025-12-31' })).toBe('cliente desde diciembre 2025');
});

test('new this week reaches seven days back, in El Salvador', () => {
  // In El Salvador this is 20:00 on 8 January, so the week reaches back to 1 January, which begins
  // at 06:00 UTC. The row of 05:59 falls on 31 December and is left out.
  const ahora = new Date('2026-01-09T02:00:00Z');
  const guardados = ['2026-01-09T01:00:00Z', '2026-01-01T06:00:00Z', '2026-01-01T05:59:00Z'];
  const clientes = guardados.map((created_at) => cliente({ created_at }));
  expect(nuevosDeLaSemana(clientes, ahora)).toBe(2);
});

test.each([
  [1250.4, '$1,250'],
  [-1250.4, '-$1,250'],
  [999.5, '$999.50'],
  [null, '—'],
])('%d fits a narrow place as %s', (monto, texto) => {
  expect(cifraDeResumen(monto)).toBe(texto);
});

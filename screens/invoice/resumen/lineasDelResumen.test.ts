import { describe, expect, test } from 'vitest';
import { buildCuerpoDocumento } from '@/emission/builders/buildCuerpoDocumento';
import { totalesDe } from '@/emission/builders/totalesDe';
import { gasFromPump } from '@/lib/fiscal/precios/gasFromPump';
import { CODIGOS_DTE, type TipoDte, tiposDte } from '@/lib/fiscal/tiposDte';
import {
  type Borrador,
  borradorNuevo,
  conTotal,
  type NuevoArticulo,
} from '@/stores/factura/borrador';
import { solicitudDelBorrador } from '@/stores/factura/solicitudDelBorrador';
import { lineaDeCombustible } from '../items/calculadoras/lineaDeCombustible';
import { escribirLinea, lineasDelResumen, notaDelResumen } from './lineasDelResumen';

function unBorrador(tipo: TipoDte, cambios: Partial<Borrador>, items: NuevoArticulo[] = []) {
  const borrador = {
    ...borradorNuevo(tipo, 'uno'),
    ...cambios,
    items: items.map((item, i) => conTotal({ id: String(i), ...item }, tipo)),
  };
  return { ...borrador, ...totalesDe(solicitudDelBorrador(borrador, { ambiente: '00' })) };
}

const escrito = (borrador: Borrador) =>
  lineasDelResumen(borrador)
    .map(escribirLinea)
    .map(({ concepto, monto }) => `${concepto} ${monto}`);

const ARTICULOS: NuevoArticulo[] = [
  { description: 'Café', quantity: 3, price: 9.99, discount: 10 },
  { description: 'Pan de la alcaldía', quantity: 1.5, price: 2.35, taxable: false },
  { description: 'Licor', quantity: 2, price: 12.5, tributos_especificos: [{ codigo: 'C5' }] },
  { description: 'Noche', quantity: 1, price: 40, tributos_especificos: [{ codigo: '59' }] },
  lineaDeCombustible(gasFromPump({ dollars: 35, gallons: 8.123, fuelType: 'diesel' })!, '03'),
];

test.each(CODIGOS_DTE.filter((tipo) => tiposDte[tipo].detalle === 'articulos'))(
  'the lines of a "%s" add up to what is paid',
  (tipo) => {
    const opciones = {
      client_nit: '0614-010100-101-9',
      enable_iva_retenido: true,
      enable_retencion_renta: true,
      renta_rate: 0.05,
      flete: 50,
      seguro: 10,
      propina_centavos: 150,
    };
    const borrador = unBorrador(tipo, opciones, ARTICULOS);
    const suma = lineasDelResumen(borrador).reduce((s, { monto, signo }) => s + monto * signo, 0);
    expect(suma).toBeCloseTo(borrador.total, 6);
    expect(borrador.total).toBeGreaterThan(0);
  },
);

test('the lines of a Factura show what they come to in the document', () => {
  const items = Array.from({ length: 200 }, (_, i) => ({
    description: 'Pan',
    quantity: 1 + (i % 7),
    price: (15 + i * 3) / 100,
    discount: [5, 10, 15, 50][i % 4],
  }));
  const borrador = unBorrador('01', {}, items);
  const cuerpo = buildCuerpoDocumento(solicitudDelBorrador(borrador).items, '01');
  expect(borrador.items.map(({ total }) => total)).toEqual(
    cuerpo.map(({ ventaGravada }) => ventaGravada),
  );
});

const UNO: NuevoArticulo[] = [{ description: 'Servicio', quantity: 1, price: 200 }];

test.each<[TipoDte, Partial<Borrador>, string[]]>([
  ['01', {}, ['Ventas gravadas: $200.00', 'IVA (13%) incluido: $23.01']],
  ['05', {}, ['Ventas gravadas: $200.00', 'IVA (13%): $26.00']],
  [
    '05',
    { enable_iva_retenido: true },
    ['Ventas gravadas: $200.00', 'IVA (13%): $26.00', '▼ IVA Retenido 1% (GC): -$2.00'],
  ],
  [
    '14',
    { enable_retencion_renta: true, renta_rate: 0.05 },
    ['Total Compra: $200.00', '▼ Retención Renta 5%: -$10.00'],
  ],
  [
    '11',
    { flete: 50, seguro: 10 },
    ['Ventas gravadas: $200.00', 'IVA: Exonerado $0.00', '▲ Flete: +$50.00', '▲ Seguro: +$10.00'],
  ],
  // Services don't travel.
  ['11', { flete: 50, tipo_item_expor: 2 }, ['Ventas gravadas: $200.00', 'IVA: Exonerado $0.00']],
])('a "%s" with %j', (tipo, cambios, lineas) => {
  expect(escrito(unBorrador(tipo, cambios, UNO))).toEqual(lineas);
});

describe('a retention is named after its codes', () => {
  test.each([
    [['22'], '▼ IVA Retenido 1% (GC): -$1.00', 'Art. 162'],
    [['C4'], '▼ Retención IVA 13%: -$1.00', 'legislación tributaria'],
    [['C9', 'C9'], '▼ Otras retenciones IVA: -$2.00', 'legislación tributaria'],
    [['22', 'C4'], '▼ Total Retenido: -$2.00', 'legislación tributaria'],
  ])('%j', (codigos, linea, nota) => {
    const retention_items = codigos.map((codigoRetencionMH) => ({
      montoSujetoGrav: 100,
      ivaRetenido: 1,
      codigoRetencionMH,
    }));
    const borrador = unBorrador('07', { retention_items });
    expect(escrito(borrador).at(-1)).toBe(linea);
    expect(notaDelResumen(borrador)).toContain(nota);
  });
});

import { expect, test } from 'vitest';
import { CODIGOS_DTE, tiposDte } from '@/lib/fiscal/tiposDte';
import { buildDteJsonForType } from './buildDteJsonForType';
import { AHORA, unArticulo, unaEmpresa, unaSolicitud } from './pruebas/ejemplos';
import type { DTERequest } from './solicitud';
import { totalesDe } from './totalesDe';

/** A cheap generator with a seed: a failure comes back with the same figures. */
function azar(semilla: number) {
  let estado = semilla;
  return (hasta: number) => {
    estado = (estado * 48271) % 2147483647;
    return estado % hasta;
  };
}

const COMBUSTIBLE = {
  description: 'Diésel',
  quantity: 8.123,
  unitPrice: 4.0088,
  iva_inclusive: true,
  gallons_input: 8.123,
  total_paid: 35,
  fuel_subtotal: 32.56,
  fuel_iva: 3.74,
  fuel_fovial: 1.62,
  fuel_cotrans: 0.82,
  fuel_ventas_gravadas: 28.8169,
  fuel_pump_price: 4.0088,
  fuel_base_precio: 3.5476,
  tributos_especificos: [{ codigo: 'D1' }, { codigo: 'C8' }],
};

/** Sales of all sorts, with whatever else the type may add or take away. */
function alguna(tipo: string, n: (hasta: number) => number): DTERequest {
  const articulos = Array.from({ length: 1 + n(4) }, () =>
    unArticulo({
      quantity: 1 + n(3000) / (n(2) ? 1000 : 1),
      unitPrice: 1 + n(99999) / 100,
      discount: n(3) ? 0 : n(90),
      taxable: tipo === '01' || tipo === '03' ? n(5) > 0 : true,
      tributos_especificos: tipo === '01' && !n(4) ? [{ codigo: '59' }] : null,
    }),
  );
  const conBomba = (tipo === '01' || tipo === '03') && !n(5);
  return unaSolicitud(tipo, {
    ambiente: '00',
    items: conBomba ? [...articulos, COMBUSTIBLE] : articulos,
    clientIsGC: !n(2),
    propinaCentavos: n(2) * n(500),
    enableRetencionRenta: !n(2),
    rentaRate: [0.1, 0.2, 0.05][n(3)],
    flete: n(9000) / 100,
    seguro: n(900) / 100,
    tipoItemExpor: 1 + n(3),
  });
}

test.each(CODIGOS_DTE)('a "%s" comes to what its document will say', async (tipo) => {
  const n = azar(2026);
  for (let vez = 0; vez < 150; vez += 1) {
    const solicitud = alguna(tipo, n);
    const documento = await buildDteJsonForType(tipo, solicitud, unaEmpresa(), '', '', AHORA);
    const { subtotal, iva, total } = tiposDte[tipo].montos(documento);
    const totales = totalesDe(solicitud);
    expect(totales).toMatchObject({ subtotal, total });
    // A retention's row repeats what was withheld where others have their VAT.
    expect(tipo === '07' ? totales.iva_retenido : totales.iva).toBe(iva);
  }
});

test('a tax that cannot be computed stops the document and not the sums', () => {
  const items = [unArticulo({ unitPrice: 10, tributos_especificos: [{ codigo: 'ZZ' }] })];
  expect(totalesDe(unaSolicitud('01', { items }))).toMatchObject({ total: 10, tributos_total: 0 });
});

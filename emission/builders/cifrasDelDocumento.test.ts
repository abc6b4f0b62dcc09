/*
 * Checks that the figures shown for a stored document add up to the total in its row. filaDe
 * builds a real document and merges the columns of request and document into a row, which the
 * display helpers then break down again. Further tests cover a draft without a document and the
 * balance left after returns.
 */
import { expect, test } from 'vitest';
import {
  type FilaConCifras,
  lineasDelDocumento,
  saldoDeRetornos,
  totalAPagar,
  totalesDelDocumento,
} from '@/lib/fiscal/documentos/cifrasDelDocumento';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { CODIGOS_DTE } from '@/lib/fiscal/tiposDte';
import { round2 } from '@/lib/utils/dinero/round2';
import { buildDteJsonForType } from './buildDteJsonForType';
import { columnasDeLaSolicitud, columnasDelDocumento } from './fila';
import { unArticulo, unaEmpresa, unaSolicitud } from './pruebas/ejemplos';

/**
 * The zeros come first so that columns from the request and the document override them.
 */
async function filaDe(tipo: string, cambios: Partial<DTERequest>): Promise<FilaConCifras> {
  const solicitud = unaSolicitud(tipo, { ambiente: '00', ...cambios });
  const documento = await buildDteJsonForType(tipo, solicitud, unaEmpresa(), 'A', 'B');
  return {
    subtotal: 0,
    iva: 0,
    total: 0,
    ...columnasDeLaSolicitud(solicitud),
    ...columnasDelDocumento(documento),
  };
}

/**
 * Awkward amounts on purpose: 10% of 302.10 is 30.21, and 1.5 × 3.33 is 4.995, half a cent to
 * round.
 */
const items = [
  unArticulo({ quantity: 30, unitPrice: 10.07, discount: 10 }),
  unArticulo({ quantity: 1.5, unitPrice: 3.33, taxable: false }),
];
/**
 * One request with the options together goes to each type tried.
 */
const CON_TODO = {
  items,
  clientIsGC: true,
  enableRetencionRenta: true,
  propinaCentavos: 250,
  flete: 12.5,
  seguro: 3,
};
const conTributo = (codigo: string) => ({
  items: [unArticulo({ unitPrice: 50, tributos_especificos: [{ codigo }] })],
});

test.each<[string, Partial<DTERequest>]>([
  ...CODIGOS_DTE.filter((tipo) => tipo !== '09').map((tipo): [string, object] => [tipo, CON_TODO]),
  ['01', conTributo('59')],
  ['03', conTributo('59')],
])('the rows of a type %s add up to its total', async (tipo, cambios) => {
  const fila = await filaDe(tipo, cambios);
  const montos = lineasDelDocumento(fila).map(({ monto }) => monto);
  const renglones = totalesDelDocumento(fila);
  expect(Math.min(...montos)).toBeGreaterThan(0);
  // The lines must reach the first row with a nonzero sign. Rows with sign 0 only inform and drop
  // out of the next sum.
  expect(round2(montos.reduce((a, b) => a + b))).toBe(renglones.find(({ signo }) => signo)?.monto);
  expect(round2(renglones.reduce((suma, { monto, signo }) => suma + monto * signo, 0))).toBe(
    fila.total,
  );
  expect(totalAPagar(fila)).toBe(fila.total);
});

test('a draft without a document shows what was asked for, and what parts it from its total', () => {
  const items = [{ description: 'Pan', quantity: 3, unitPrice: 10, discount: 10 }];
  const fila = {
    document_type: '05',
    dte_json: null,
    items,
    subtotal: 27,
    iva: 3.51,
    total: 30.51,
  };
  // 3 × 10 is 30; 10% off is 3, which leaves 27. The VAT of 3.51 is the one row between that and
  // 30.51.
  expect(lineasDelDocumento(fila)).toMatchObject([
    { precio: 10, monto: 27, descuento: { porciento: 10, monto: 3 } },
  ]);
  expect(totalesDelDocumento(fila)).toMatchObject([{ monto: 3.51, signo: 1 }]);
});

test('returns count against the operation, not against what was paid', () => {
  const fila = { dte_json: { resumen: { montoTotalOperacion: 0.3, totalPagar: 5 } } };
  // Needs rounding to hold: in floating point 0.3 − 0.1 falls short of 0.2, and 0.1 + 0.2 exceeds
  // 0.3, which would spoil the exact match.
  expect(saldoDeRetornos(fila, [0.1])).toMatchObject({ queda: 0.2, completo: false });
  expect(saldoDeRetornos(fila, [0.1, 0.2])).toMatchObject({
    retornado: 0.3,
    queda: 0,
    completo: true,
  });
});

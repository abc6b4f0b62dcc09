/*
 * Tests the step from typed texts and stored rows to the records of a request, for retentions,
 * settled documents and accounting liquidations. The modules run together with their real helpers,
 * without mocks, so the expected cents also depend on the shared rounding and parsing. Most cases
 * are tables of input and expected figures.
 */
import { describe, expect, test } from 'vitest';
import { borradorNuevo } from '@/stores/factura/borrador';
import { registroDeLiquidacion, textosDeLiquidacion } from './liquidacionEscrita';
import {
  type DocumentoLiquidable,
  LIQUIDADO_VACIO,
  type LiquidadoEscrito,
  liquidadoDe,
  liquidadoEscrito,
  totalLiquidado,
} from './liquidado';
import { cambiarRetencion, RETENCION_VACIA, retencionDe } from './retencionEscrita';

const CODIGO = '46AE0683-C40F-48B8-964E-A5ED7D6406E9';

describe('what was withheld', () => {
  // 1% of 0.49 is 0.0049 and rounds away, while 0.50 just reaches a cent. C9 has no rate of its
  // own, so the 7 that stood before remains.
  test.each([
    ['1,234.56', '22', '12.35'],
    ['1,234.56', 'C4', '160.49'],
    ['0.49', '22', '0.00'],
    ['0.50', '22', '0.01'],
    ['0.50', 'C9', '7'],
  ])('of %s under %s it is %s', (monto, codigo, retenido) => {
    const antes = { ...RETENCION_VACIA, codigo, retenido: '7' };
    expect(cambiarRetencion(antes, { monto }).retenido).toBe(retenido);
  });

  test('an amount typed by hand stands until amount or code change', () => {
    const conMonto = cambiarRetencion(RETENCION_VACIA, { monto: '100' });
    const aMano = cambiarRetencion(conMonto, { retenido: '1.01' });
    // Neither amount nor code is among these changes, so the 1.01 must survive them.
    const completa = cambiarRetencion(aMano, { numDocumento: CODIGO, fecha: '05/03/26' });
    expect(retencionDe(completa)).toMatchObject({
      fechaEmision: '2026-03-05',
      montoSujetoGrav: 100,
      ivaRetenido: 1.01,
      tipoDoc: 2,
    });
    // C9 brings no rate and leaves the typed amount; C4 replaces it with 13% of 100.
    expect(cambiarRetencion(completa, { codigo: 'C9' }).retenido).toBe('1.01');
    expect(cambiarRetencion(completa, { codigo: 'C4' }).retenido).toBe('13.00');
    // A day that doesn't exist and one still to come both leave the record unmade.
    expect(retencionDe({ ...completa, fecha: '31/02/2026' })).toBeNull();
    expect(retencionDe({ ...completa, fecha: '01/01/2099' })).toBeNull();
  });
});

describe('a settled document', () => {
  const guardado = (
    document_type: string,
    resumen: DocumentoLiquidable['resumen'],
  ): DocumentoLiquidable => ({
    id: 'uno',
    document_type,
    generation_code: CODIGO,
    emission_date: '2026-03-05',
    total: 0,
    devuelto: 0,
    fecEmi: null,
    resumen,
  });
  const IVA = [{ codigo: '20', valor: 13 }];
  // 59 must come through as a tax of its own and C5 must be dropped: 100 + 13 + 5 makes 118,
  // without the 8.
  const TURISMO = [...IVA, { codigo: '59', valor: 5 }, { codigo: 'C5', valor: 8 }];

  // The amounts are taxed, exported and VAT, in that order. Type 01 has its VAT inside, so 113
  // becomes 100; type 03 is net already and finds its VAT among the taxes. For an export the
  // operation's total, 260, wins over the taxed 250. A row without a summary gives zeros.
  test.each([
    ['01', { totalGravada: 113, totalIva: 13 }, [100, 0, 13], ['20'], 113],
    ['03', { totalGravada: 100, tributos: IVA, totalExenta: 5 }, [100, 0, 13], ['20'], 118],
    ['11', { totalGravada: 250 }, [0, 250, 0], ['C3'], 250],
    ['11', { totalGravada: 250, montoTotalOperacion: 260 }, [0, 260, 0], ['C3'], 260],
    ['03', { totalGravada: 100, tributos: TURISMO }, [100, 0, 13], ['20', '59'], 118],
    ['03', null, [0, 0, 0], [], 0],
  ])('of type "%s" with %j', (tipo, resumen, montos, tributos, total) => {
    const linea = liquidadoDe(guardado(tipo, resumen));
    expect([linea.ventaGravada, linea.exportaciones, linea.ivaItem]).toEqual(montos);
    expect(linea.tributos).toEqual(tributos);
    expect(totalLiquidado(linea)).toBe(total);
  });

  const escrito = (cambios: Partial<LiquidadoEscrito>) =>
    liquidadoEscrito({
      ...LIQUIDADO_VACIO,
      numeroDocumento: CODIGO,
      fecha: '05/03/26',
      ...cambios,
    });

  // For type 01 the typed VAT decides whether the amount is net. 100 beside 13 is net, since 13 is
  // the VAT of 100 and not of 88.50. Without a VAT, 100 is taken as gross and gives 88.50 and
  // 11.51. For type 03 the typed 5 gives way to the calculated 13.
  test.each([
    ['01', '113', '', 100, 13],
    ['01', '100', '13', 100, 13],
    ['01', '113', '13', 100, 13],
    ['01', '100', '', 88.5, 11.51],
    ['03', '100', '5', 100, 13],
  ])('typed as "%s" %s with VAT "%s"', (tipoDte, gravada, iva, ventaGravada, ivaItem) => {
    expect(escrito({ tipoDte, gravada, iva })).toMatchObject({ ventaGravada, ivaItem });
  });

  test('needs a date and an amount', () => {
    expect(escrito({})).toBeNull();
    // A date without its year is not enough, even with an amount.
    expect(escrito({ exenta: '5', fecha: '05/03' })).toBeNull();
    expect(escrito({ exenta: '5' })).toMatchObject({ ventaExenta: 5, ivaItem: 0, tributos: [] });
  });
});

describe('an accounting liquidation', () => {
  const vacia = textosDeLiquidacion(borradorNuevo('09', 'uno'), null);

  // The figures follow the order of the array below. The last row shows that a negative payout is
  // calculated and returned as it is: 100 - 90 - 11.70 - 1.77 = -3.47.
  test.each([
    ['1,000.00', '', '50', [1000, 115.04, 6.5, 884.96, 17.7, 925.8]],
    ['500', '100', '25', [400, 46.02, 3.25, 353.98, 7.08, 464.67]],
    ['1', '', '', [1, 0.12, 0, 0.88, 0.02, 0.98]],
    ['100', '', '90', [100, 11.5, 11.7, 88.5, 1.77, -3.47]],
  ])('of %s less %s with a commission of %s', (operaciones, sinPercepcion, comision, cifras) => {
    const { dcl_summary: s } = registroDeLiquidacion({
      ...vacia,
      operaciones,
      sinPercepcion,
      comision,
    });
    expect([
      s.subTotal,
      s.iva,
      s.ivaComision,
      s.montoSujetoPercepcion,
      s.ivaPercibido,
      s.liquidoApagar,
    ]).toEqual(cifras);
  });

  test('comes back from the draft as it was typed', () => {
    // Amounts are written as the formatter writes them and the document has digits only, or they
    // would come back changed. The description needs its positive amount beside it to be kept, and
    // the unfinished end date must return untouched.
    const escrita = {
      ...vacia,
      inicio: '01/01/2026',
      fin: '31/0',
      cantidad: '3',
      operaciones: '1,000.50',
      sinPercepcion: '10.00',
      descripcion: 'Envases',
      porcentaje: '2.5',
      suDocumento: '012345678',
    };
    const guardada = { ...borradorNuevo('09', 'uno'), ...registroDeLiquidacion(escrita) };
    expect(textosDeLiquidacion(guardada, null)).toEqual(escrita);
  });
});

/*
 * Puts documents made by the app's own builder through the authority's whole judgement,
 * dictaminar, with an empty memory behind it. Random sound documents must all be sealed; others
 * are built sound, spoilt in one respect and must then be refused on the field at fault. Every
 * test goes through armar, which builds, and objeciones, which turns the verdict into a list that
 * is empty when the document is sealed.
 */
import { expect, test } from 'vitest';
import { buildDteJsonForType } from '@/emission/builders/buildDteJsonForType';
import { azar, solicitudAlAzar, unDespacho } from '@/emission/builders/pruebas/alAzar';
import { AHORA, unArticulo, unaEmpresa, unaSolicitud } from '@/emission/builders/pruebas/ejemplos';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { CODIGOS_DTE } from '@/lib/fiscal/tiposDte';
import { dictaminar } from '../recepcion';
import type { Json } from './Revision';

const DE = { nit: '06142803901121', ambiente: '00' };
/**
 * Every query finds no rows, so a rule that looks for an earlier document or event gets nothing
 * from here.
 */
const SIN_MEMORIA = { consulta: async () => [] };

/**
 * The generation code, the sequence number and the moment are fixed, so what varies between
 * documents comes from the request alone.
 */
const armar = (solicitud: DTERequest): Promise<Json> =>
  buildDteJsonForType(
    solicitud.documentType,
    solicitud,
    unaEmpresa(),
    'A0B1C2D3-0000-4000-8000-000000000001',
    `DTE-${solicitud.documentType}-M001P001-000000000000001`,
    AHORA,
  );

async function objeciones(documento: Json) {
  const { selloRecibido, descripcionMsg, observaciones } = await dictaminar(
    SIN_MEMORIA,
    DE,
    documento,
  );
  // The main message goes first and the observations after it; the tests of spoilt documents rely
  // on that place.
  return selloRecibido ? [] : [descripcionMsg, ...(observaciones ?? [])];
}

test.each(CODIGOS_DTE)('300 random documents of type "%s" are sealed', async (tipo) => {
  // Made once for each type and outside the loop, so that the 300 requests share one source
  // instead of each starting it afresh.
  const n = azar(15);
  for (let vez = 0; vez < 300; vez += 1) {
    const documento = await armar(solicitudAlAzar(tipo, n));
    // The document goes along as the message, so that a failure shows which of the 300 was
    // refused.
    expect(await objeciones(documento), JSON.stringify(documento)).toEqual([]);
  }
});

/**
 * The discount is a percentage: 3 at 10 come to 30, less 10 % leaves 27. The spoilt cases below
 * take those 3 off a second time.
 */
const CON_DESCUENTO = { items: [unArticulo({ quantity: 3, unitPrice: 10, discount: 10 })] };
const A_CREDITO = { paymentCondition: 2 };
const BOMBA = { items: [unDespacho(134.13, 40.107)] };
const sinPlazo = ({ resumen }: Json) =>
  Object.assign(resumen.pagos[0], { plazo: null, periodo: null });
/**
 * An error of up to half a cent in the price is multiplied by the quantity, so the line no longer
 * comes to the sale it states.
 */
const alCentavo = ({ cuerpoDocumento: [linea] }: Json) => {
  linea.precioUni = Number(linea.precioUni.toFixed(2));
};

// Each is built sound and then spoilt the way it could be, with all that follows from it in step.
test.each<[string, string, Partial<DTERequest>, (documento: Json) => unknown, string]>([
  [
    'income tax under the code of withheld VAT',
    '07',
    {},
    ({ cuerpoDocumento: [linea], resumen }) => {
      // C4 asks for 13 % of the amount subject to retention, so 10 would only suit a base of about
      // 76.92. The total moves along with the line, which leaves the rate as the only thing wrong.
      Object.assign(linea, { codigoRetencionMH: 'C4', ivaRetenido: 10 });
      resumen.totalIvaRetenido = 10;
    },
    'cuerpoDocumento.1.ivaRetenido',
  ],
  [
    "a line's discount again on the whole",
    '11',
    CON_DESCUENTO,
    ({ resumen }) => Object.assign(resumen, { descuGravada: 3, porcentajeDescuento: 10 }),
    'resumen.totalDescu',
  ],
  [
    "a line's discount again on the whole",
    '14',
    CON_DESCUENTO,
    ({ resumen }) => Object.assign(resumen, { totalCompra: 30, descu: 3 }),
    'resumen.totalCompra',
  ],
  [
    'a discount left out of the summary',
    '04',
    CON_DESCUENTO,
    ({ resumen }) => Object.assign(resumen, { totalDescu: 0 }),
    'resumen.totalDescu',
  ],
  [
    'used goods at their whole value',
    '15',
    { items: [unArticulo({ unitPrice: 1000, tipo_donacion: 2, depreciacion: 400 })] },
    ({ cuerpoDocumento: [linea], resumen }) => {
      // What donacion expects is the value less its depreciation, 1000 - 400 = 600. The total and
      // the payment are raised too, so that only the line disagrees.
      linea.valor = resumen.valorTotal = resumen.pagos[0].montoPago = 1000;
    },
    'cuerpoDocumento.1.valor',
  ],
  ['fuel priced in whole cents', '01', BOMBA, alCentavo, 'cuerpoDocumento.1.ventaGravada'],
  ['fuel priced in whole cents', '03', BOMBA, alCentavo, 'cuerpoDocumento.1.ventaGravada'],
  [
    'VAT line by line',
    '03',
    { items: Array(6).fill(unArticulo({ unitPrice: 3.95 })) },
    ({ resumen }) => {
      // Each line is 3.50 net, whose 13 % is 0.455 and rounds to 0.46; six of them make 2.76. On
      // the taxed total of 21.00 the VAT is 2.73, which is what ivaAparte asks for. The totals
      // below follow the wrong figure, 21.00 + 2.76 = 23.76, so that they add up.
      resumen.tributos[0].valor = 2.76;
      resumen.montoTotalOperacion = resumen.totalPagar = resumen.pagos[0].montoPago = 23.76;
    },
    'resumen.tributos.20',
  ],
  [
    'money given in three pieces',
    '15',
    { items: [unArticulo({ quantity: 3, unitPrice: 10 })] },
    ({ cuerpoDocumento: [linea] }) => Object.assign(linea, { cantidad: 3, valorUni: 10 }),
    'cuerpoDocumento.1.cantidad',
  ],
  [
    'FOVIAL at another rate',
    '01',
    BOMBA,
    ({ resumen }) => {
      // D1 is owed at 0.20 for each unit, which tasas counts from the quantity. The same 2 is
      // added to the totals and the payment, or totales would object first.
      resumen.tributos[0].valor += 2;
      resumen.montoTotalOperacion += 2;
      resumen.totalPagar = resumen.pagos[0].montoPago = resumen.montoTotalOperacion;
    },
    'resumen.tributos.D1',
  ],
  [
    'a tax on cement beside the VAT',
    '03',
    {},
    ({ cuerpoDocumento: [linea], resumen }) => {
      // The tribute is put on the line and in the summary, with a value of 0, so that both agree
      // and no total changes. What remains wrong is that 57 needs a line of its own, which
      // lineasAparte tells.
      linea.tributos.push('57');
      resumen.tributos.push({ codigo: '57', descripcion: 'Cemento', valor: 0 });
    },
    'cuerpoDocumento.1.tributos',
  ],
  [
    'the VAT of an exempt line',
    '03',
    { items: [unArticulo(), unArticulo({ taxable: false })] },
    ({ cuerpoDocumento: [, exenta] }) => Object.assign(exenta, { tributos: ['20'] }),
    'cuerpoDocumento.2.tributos',
  ],
  [
    'withheld VAT that no line states',
    '05',
    { clientIsGC: true, items: [unArticulo({ unitPrice: 113 })] },
    ({ cuerpoDocumento: [linea] }) => Object.assign(linea, { ivaRete: 0 }),
    'resumen.ivaRete',
  ],
  [
    'a term for what was paid at once',
    '01',
    {},
    ({ resumen }) => Object.assign(resumen.pagos[0], { plazo: '01', periodo: 30 }),
    'resumen.pagos.plazo',
  ],
  [
    'a period that ends before it begins',
    '09',
    {},
    ({ cuerpoDocumento: cuerpo }) =>
      Object.assign(cuerpo, { periodoLiquidacionFechaFin: '2026-01-31' }),
    'cuerpoDocumento.periodoLiquidacionFechaFin',
  ],
  [
    'a retention on a document of tomorrow',
    '07',
    {},
    ({ cuerpoDocumento: [linea] }) => Object.assign(linea, { fechaEmision: '2026-03-01' }),
    'cuerpoDocumento.1.fechaEmision',
  ],
  [
    'a principal without a domicile',
    '01',
    { ventaTercero: { nit: '0614-010100-101-9', nombre: 'Los Pinos' } },
    ({ ventaTercero }) => Object.assign(ventaTercero, { codDomiciliado: null }),
    'ventaTercero.codDomiciliado',
  ],
  [
    'no resolution of the donee',
    '15',
    {},
    ({ otrosDocumentos }) => otrosDocumentos.shift(),
    'otrosDocumentos.codDocAsociado',
  ],
  ['credit without its term', '11', A_CREDITO, sinPlazo, 'resumen.pagos.plazo'],
  ['credit without its term', '14', A_CREDITO, sinPlazo, 'resumen.pagos.plazo'],
  [
    'two cents too much to pay',
    '05',
    {},
    ({ resumen }) => Object.assign(resumen, { totalPagar: 12.79 }),
    'resumen.totalPagar',
  ],
])('%s in a "%s" is refused', async (_, tipo, cambios, estropear, campo) => {
  const documento = await armar(unaSolicitud(tipo, cambios));
  // Proves that the document was sealed before it was spoilt, so that the refusal below can only
  // come from the change.
  expect(await objeciones(documento)).toEqual([]);
  estropear(documento);
  // Only the first message is looked at, so the order of the accounts in POR_TIPO matters: a
  // spoilt figure that upsets an earlier account as well would be reported under another field.
  expect((await objeciones(documento))[0]).toContain(`[${campo}]`);
});

// The field as the objection names it; lines and lists have their place in it.
test.each<[string, string, unknown]>([
  ['01', 'cuerpoDocumento.1.uniMedida', 4],
  ['01', 'resumen.pagos.codigo', '98'],
  ['03', 'receptor.codActividad', '99999'],
  ['03', 'receptor.direccion.municipio', '13'],
  ['04', 'receptor.bienTitulo', '09'],
  ['05', 'documentoRelacionado.tipoDocumento', '36'],
  ['05', 'cuerpoDocumento.1.tributos', ['20', 'Z9']],
  ['07', 'cuerpoDocumento.1.codigoRetencionMH', '20'],
  ['08', 'receptor.codDomiciliado', 3],
  ['09', 'receptor.tipoEstablecimiento', '03'],
  ['11', 'receptor.codPais', 'ZF'],
  ['11', 'emisor.regimen', '1000'],
  ['15', 'otrosDocumentos.codDocAsociado', 9],
])('a "%s" whose %s is %j is refused', async (tipo, campo, codigo) => {
  const documento = await armar(unaSolicitud(tipo));
  // The number of the line belongs to the objection, not to the path:
  // "cuerpoDocumento.1.uniMedida" leads to uniMedida in the first line.
  const pasos = campo.split('.').filter((paso) => paso !== '1');
  const suyo = pasos.pop()!;
  // Wrapping and flattening lets one step enter either a list, by its first element, or a plain
  // section, as the body of a "09" is.
  const seccion = pasos.reduce((dentro, paso) => [dentro[paso]].flat()[0], documento);
  seccion[suyo] = codigo;
  // The objection must be there word for word, but others may stand beside it, since a changed
  // code can upset other rules too.
  expect(await objeciones(documento)).toContain(`[${campo}] NO ESTÁ EN EL CATÁLOGO`);
});

test('one cent off is let through', async () => {
  const documento = await armar(unaSolicitud('05'));
  // The sound total is 12.77; 12.79, two cents over, is refused above.
  documento.resumen.totalPagar = 12.78;
  expect(await objeciones(documento)).toEqual([]);
});

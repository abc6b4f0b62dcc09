/*
 * Builds donation receipts and checks how gifts are valued, who stands on which side of the
 * document, and what stops it. Successful cases go through `agradecer`, which also demands that
 * the result be accepted; the excessive depreciation calls the builder directly, since the builder
 * itself must throw.
 */
import { expect, test } from 'vitest';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { buildDTEJsonCD } from './buildDTEJsonCD';
import { esperarAceptado } from './pruebas/aceptado';
import { construir, unArticulo, unaEmpresa, unaSolicitud } from './pruebas/ejemplos';

/**
 * The company can be swapped as well as the request, because much of this document speaks of the
 * company.
 */
const agradecer = (cambios: Partial<DTERequest> = {}, empresa = unaEmpresa()) => {
  const documento = construir(buildDTEJsonCD, unaSolicitud('15', cambios), empresa);
  esperarAceptado(documento);
  return documento;
};

test('money, goods and services', () => {
  // The request also carries a split of 145, a discount and a depreciation on a service: none of
  // them may reach the document.
  const { cuerpoDocumento, resumen } = agradecer({
    paymentMethod: '04',
    pagos: [
      { codigo: '01', monto: 100 },
      { codigo: '02', monto: 45 },
    ],
    items: [
      unArticulo({ quantity: 2, unitPrice: 50 }),
      unArticulo({
        quantity: 3,
        unitPrice: 10,
        discount: 50,
        tipo_donacion: 2,
        depreciacion: 12.5,
      }),
      unArticulo({ unitPrice: 15, tipoDonacion: 3, depreciacion: 12.5 }),
    ],
  });
  // Money typed as 2 × 50 becomes one gift of 100. Goods are 3 × 10 less 12.50 of depreciation,
  // 17.50, with the fifty percent discount ignored. The service keeps its 15 and shows no
  // depreciation. The kind of gift is read from either spelling of the field.
  expect(
    cuerpoDocumento.map((linea) => [
      linea.tipoDonacion,
      linea.codigo,
      linea.cantidad,
      linea.uniMedida,
      linea.tipoDepreciacion,
      linea.valor,
    ]),
  ).toEqual([
    [1, 'USD', 1, 99, 0, 100],
    [2, null, 3, 59, 12.5, 17.5],
    [3, null, 1, 99, 0, 15],
  ]);
  // 100 + 17.50 + 15 = 132.50, in a single payment that takes its code from `paymentMethod`, not
  // from the split.
  expect(resumen).toEqual({
    valorTotal: 132.5,
    totalLetras: 'CIENTO TREINTA Y DOS DÓLARES CON 50/100 USD',
    pagos: [{ codigo: '04', montoPago: 132.5, referencia: null }],
  });
});

test('the donor is the receptor and the company the issuer', () => {
  // Blank or too short company details, to bring out each default: an activity code of one
  // character and a description of spaces both count as missing.
  const documento = agradecer(
    { clientTipoDocumento: '13', clientDui: '01234567-8', clientCodPais: null },
    unaEmpresa({ commercial_name: null, giro_code: '1', giro: ' ', cod_punto_venta: null }),
  );
  expect(documento.receptor).toMatchObject({
    tipoDocumento: '13',
    numDocumento: '012345678',
    nrc: null,
    codDomiciliado: 1,
    codPais: 'SV',
  });
  // The resolution belongs to the company, the second number to the donor; it must equal the one
  // in the receptor.
  expect(
    documento.otrosDocumentos.map(({ codDocAsociado, detalleDocumento }) => [
      codDocAsociado,
      detalleDocumento,
    ]),
  ).toEqual([
    [1, 'DGII-2019-0457'],
    [2, '012345678'],
  ]);
  expect(documento.emisor).toMatchObject({
    tipoDocumento: '36',
    numDocumento: '06142803901121',
    nombre: 'Inversiones Las Flores, S.A. de C.V.',
    nombreComercial: null,
    codActividad: '10005',
    descActividad: 'Otras Actividades',
    codEstable: '0001',
    codPuntoVenta: null,
  });
});

test('without its own address or resolution the company can thank nobody', () => {
  // The district alone is missing, and that already makes the address incomplete.
  expect(() => agradecer({}, unaEmpresa({ distrito_code: null, distrito_name: null }))).toThrow(
    /^El Comprobante de Donación no se puede emitir sin la dirección completa del negocio:/,
  );
  expect(() => agradecer({}, unaEmpresa({ fiscal_capabilities: null }))).toThrow(
    /sin el número de tu resolución de donataria/,
  );
});

test('goods cannot have lost more than they are worth', () => {
  // One cent more than the value of 100, the smallest excess that must be refused.
  const items = [unArticulo({ unitPrice: 100, tipo_donacion: 2, depreciacion: 100.01 })];
  expect(() => construir(buildDTEJsonCD, unaSolicitud('15', { items }))).toThrow(
    'la depreciación de «Café molido» es mayor que su valor',
  );
});

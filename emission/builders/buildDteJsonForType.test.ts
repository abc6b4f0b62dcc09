/*
 * Runs the dispatcher over the document types and checks both the document and the row columns
 * derived from it. The local construir fixes the company, codes and date, so results don't depend
 * on the clock. One table holds the expected subtotal, VAT and total of a single article priced at
 * 100, and the later tests cover notes, a conflicting type and the stored parties.
 */
import { expect, test } from 'vitest';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import type { TipoDte } from '@/lib/fiscal/tiposDte';
import { buildDteJsonForType } from './buildDteJsonForType';
import { columnasDeLaSolicitud, columnasDelDocumento } from './fila';
import { esperarAceptado } from './pruebas/aceptado';
import { AHORA, unArticulo, unaEmpresa, unaSolicitud } from './pruebas/ejemplos';

const CODIGO = 'A0B1C2D3-0000-4000-8000-000000000001';
const construir = (tipo: string, solicitud: DTERequest) =>
  buildDteJsonForType(
    tipo,
    solicitud,
    unaEmpresa(),
    CODIGO,
    `DTE-${tipo}-M001P001-000000000000007`,
    AHORA,
  );

/**
 * In '01' the price holds its VAT: 100 − 100 / 1.13 is 11.50. In '03' the same price is split into
 * 88.50 net and 11.51 of VAT, each rounded, which add up to 100.01. In '04', '05' and '06' the
 * price is net, so 13 goes on top.
 */
const FIGURAS: Record<TipoDte, [subtotal: number, iva: number, total: number]> = {
  '01': [100, 11.5, 100],
  '03': [88.5, 11.51, 100.01],
  '04': [100, 13, 113],
  '05': [100, 13, 113],
  '06': [100, 13, 113],
  '07': [100, 1, 1],
  '08': [100, 13, 113],
  '09': [1130, 130, 1053.5],
  '11': [100, 0, 100],
  '14': [100, 0, 100],
  '15': [100, 0, 100],
};

test.each(Object.entries(FIGURAS))(
  'type %s goes out, and its row says %j',
  async (tipo, [subtotal, iva, total]) => {
    const documento = await construir(
      tipo,
      unaSolicitud(tipo, { items: [unArticulo({ unitPrice: 100 })] }),
    );
    esperarAceptado(documento);
    expect(columnasDelDocumento(documento)).toMatchObject({
      document_type: tipo,
      control_number: `DTE-${tipo}-M001P001-000000000000007`,
      generation_code: CODIGO,
      emission_date: '2026-02-28',
      environment: '01',
      subtotal,
      iva,
      total,
    });
  },
);

test.each(['01', '03', '04', '05', '06', '11', '14'])(
  'what was noted on a "%s" stands in it',
  async (tipo) => {
    const documento = await construir(tipo, unaSolicitud(tipo, { observaciones: 'Dos cajas' }));
    esperarAceptado(documento);
    expect(documento.resumen).toMatchObject({ observaciones: 'Dos cajas' });
  },
);

test('the type asked for holds, whatever the request says', async () => {
  // The request says '05' and the argument '06'; the argument must win.
  const { identificacion } = await construir('06', unaSolicitud('05'));
  expect(identificacion.tipoDte).toBe('06');
});

test('a row keeps the third party as the document writes it, and the receptor as it was typed', async () => {
  // The empty DUI must be stored as null, while the client's NIT keeps its dashes. The third party
  // is read from the document instead, without dashes or outer spaces.
  const solicitud = unaSolicitud('01', {
    clientDui: '',
    ventaTercero: { nit: '0614-280390-112-1', nombre: ' Hotel Mar ' },
  });
  expect(columnasDelDocumento(await construir('01', solicitud))).toMatchObject({
    venta_tercero_nit: '06142803901121',
    venta_tercero_nombre: 'Hotel Mar',
  });
  expect(columnasDeLaSolicitud(solicitud)).toMatchObject({
    client_nit: '0614-010100-101-9',
    client_dui: null,
  });
});

/*
 * Checks document 11 for goods and for services, with a buyer of whom nothing is known unless a
 * test says so. `exportar` blanks the client fields of a sample request, sells one article at
 * 1000, applies the changes and has the result accepted. The last tests leave the builder aside
 * and try the regime catalogue on its own.
 */
import { expect, test, vi } from 'vitest';
import { normalizarRegimen, REGIMENES } from '@/lib/fiscal/catalogos/regimenesDeExportacion';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { buildDTEJsonFEX } from './buildDTEJsonFEX';
import { esperarAceptado } from './pruebas/aceptado';
import { construir, unArticulo, unaSolicitud } from './pruebas/ejemplos';

/** Nothing is known of the buyer. */
const SIN_DATOS = Object.fromEntries(
  Object.keys(unaSolicitud('11'))
    .filter((campo) => campo.startsWith('client'))
    .map((campo) => [campo, null]),
);
/**
 * The changes are spread last, so they can restore client fields and replace the article.
 */
const exportar = (cambios: Partial<DTERequest> = {}) => {
  const documento = construir(
    buildDTEJsonFEX,
    unaSolicitud('11', { ...SIN_DATOS, items: [unArticulo({ unitPrice: 1000 })], ...cambios }),
  );
  esperarAceptado(documento);
  return documento;
};

test('goods carry customs data, freight and insurance', () => {
  // A `tipoItemExpor` of 3 comes out as 1, with the lines marked as goods too. The total is 1000 +
  // 25 + 10 = 1035, and the payment repeats it.
  const { emisor, resumen, cuerpoDocumento } = exportar({
    flete: 25,
    seguro: 10,
    tipoItemExpor: 3,
    codIncoterms: '09',
    descIncoterms: 'CIF',
  });
  expect(emisor).toMatchObject({
    tipoItemExpor: 1,
    recintoFiscal: '03',
    tipoRegimen: 'EX-1',
    regimen: '1000.000',
  });
  expect(resumen).toMatchObject({
    totalGravada: 1000,
    flete: 25,
    seguro: 10,
    totalPagar: 1035,
    pagos: [{ codigo: '01', montoPago: 1035 }],
    codIncoterms: '09',
  });
  expect(cuerpoDocumento[0]).toMatchObject({ tipoItem: 1, uniMedida: 59, tributos: ['C3'] });
  // Left out, freight is null and insurance is 0.
  expect(exportar().resumen).toMatchObject({ flete: null, seguro: 0 });
});

test('services carry none of it, whatever an earlier choice left behind', () => {
  // The class arrives as text here. Freight and insurance stay out of the total, which is 1000 and
  // not 1035.
  const { emisor, resumen, cuerpoDocumento } = exportar({
    tipoItemExpor: '2',
    flete: 25,
    seguro: 10,
    codIncoterms: '09',
  });
  expect(emisor).toMatchObject({ recintoFiscal: null, tipoRegimen: null, regimen: null });
  expect(resumen).toMatchObject({ flete: 0, seguro: 0, totalPagar: 1000, codIncoterms: null });
  expect(cuerpoDocumento[0]?.tipoItem).toBe(2);
});

test('a discount', () => {
  // Ten percent of 3 × 10 is 3, which leaves 27 on the line. The summary reports the 3 in
  // `totalDescu` but keeps `descuGravada` at 0, because 27 is already net.
  const { resumen, cuerpoDocumento } = exportar({
    items: [unArticulo({ quantity: 3, unitPrice: 10, discount: 10 })],
  });
  expect(cuerpoDocumento[0]).toMatchObject({ montoDescu: 3, ventaGravada: 27 });
  expect(resumen).toMatchObject({
    totalGravada: 27,
    descuGravada: 0,
    porcentajeDescuento: 0,
    totalDescu: 3,
  });
});

test('a buyer abroad is written with what is known of him', () => {
  expect(exportar().receptor).toEqual({
    nombre: 'Cliente extranjero',
    tipoDocumento: '37',
    numDocumento: 'N/A',
    descActividad: 'Exportacion de bienes/servicios',
    nombreComercial: null,
    codPais: 'US',
    nombrePais: 'ESTADOS UNIDOS',
    complemento: 'International Address',
    tipoPersona: 1,
    telefono: null,
    correo: null,
  });
  // Each value just misses its limit: 'Café' has four characters of five, the phone seven of
  // eight, and the mail has no '@'. The number loses its space first and is then cut to 20
  // characters.
  expect(
    exportar({
      clientTipoDocumento: '03',
      clientNit: `AB ${'1'.repeat(25)}`,
      clientDescActividad: 'Café',
      clientPhone: '1234567',
      clientEmail: 'sin-arroba',
      clientCodPais: 'MX',
    }).receptor,
  ).toMatchObject({
    numDocumento: `AB${'1'.repeat(18)}`,
    descActividad: 'Exportacion de bienes/servicios',
    telefono: null,
    correo: null,
    codPais: 'MX',
    nombrePais: 'ESTADOS UNIDOS',
  });
});

test('a large export without an address to write to is built, with a warning', () => {
  const aviso = vi.spyOn(console, 'warn').mockImplementation(() => {});
  // The amount is exactly the threshold, so this also fixes that the limit is inclusive.
  exportar({ items: [unArticulo({ unitPrice: 10_000 })] });
  expect(aviso).toHaveBeenCalledOnce();
  aviso.mockRestore();
});

// A known regime code overrides the type given: 'EX-1' with '2100.000' yields 'EX-2'. An unknown
// code such as '9999.999' keeps the type it came with. 'toString' makes sure that a property every
// object inherits is not taken for a type.
test.each([
  [undefined, ' ', 'EX-1', '1000.000'],
  ['EX-1', '2100.000', 'EX-2', '2100.000'],
  [null, 'EX-3.3058.036', 'EX-3', '3058.036'],
  ['EX-2', null, 'EX-2', '1000.000'],
  ['otro', '3054.000', 'EX-3', '3054.000'],
  ['EX-3', '9999.999', 'EX-3', '9999.999'],
  ['toString', 3054, 'EX-1', '1000.000'],
])('regime of %j and %j', (tipo, texto, tipoRegimen, regimen) => {
  expect(normalizarRegimen(tipo, texto)).toEqual({ tipoRegimen, regimen });
});

test('the catalogue names each regime with its type', () => {
  expect(REGIMENES).toHaveLength(56);
  // A `codigo` is the type and the regime joined by a dot.
  expect(REGIMENES.find(({ codigo }) => codigo === 'EX-1.1048.033')?.descripcion).toBe(
    'Exportación Definitiva, Exportación Definitiva Proveniente de Franquicia Definitiva, Centro Internacional de llamadas (Call Center)',
  );
  expect(REGIMENES.find(({ regimen }) => regimen === '2400.000')?.descripcion).toBe(
    'Traslados Definitivos',
  );
});

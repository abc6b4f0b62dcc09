/*
 * Exercises the builder of document 07 from a request to the finished JSON. `armar` puts retention
 * items and overrides into a sample request, and the tests read either the document or the error
 * it throws. Amounts too small to report are refused by the builder itself, while a missing
 * registration number passes through it and is refused by the schema gate.
 */
import { expect, test } from 'vitest';
import type { DTERequest, RetencionDeLaSolicitud } from '@/lib/fiscal/documentos/solicitud';
import { compuertaDeEsquema } from '@/validation/compuertaDeEsquema';
import { buildDTEJsonCR } from './buildDTEJsonCR';
import { esperarAceptado } from './pruebas/aceptado';
import { construir, unaEmpresa, unaSolicitud } from './pruebas/ejemplos';

const armar = (
  retentionItems: RetencionDeLaSolicitud[],
  cambios: Partial<DTERequest> = {},
  empresa = unaEmpresa(),
) => construir(buildDTEJsonCR, unaSolicitud('07', { retentionItems, ...cambios }), empresa);

const retener = (montoSujetoGrav: number, ivaRetenido: number) => ({
  montoSujetoGrav,
  ivaRetenido,
});

test('what was withheld, document by document', () => {
  // The first item gives only amounts, so it shows the defaults. The second sets the rest: type
  // '14' comes out as '03', `tipoDoc` fills `tipoGeneracion`, and the two-digit year gains its
  // century.
  const documento = armar([
    retener(100, 1),
    {
      ...retener(250.5, 2.505),
      tipoDte: '14',
      tipoDoc: 1,
      numeroDocumento: '77',
      fechaEmision: '24-05-13',
      codigoRetencionMH: 'C4',
      descripcion: 'Flete',
    },
  ]);
  esperarAceptado(documento);
  expect(documento.cuerpoDocumento).toEqual([
    {
      numItem: 1,
      tipoDte: '03',
      tipoGeneracion: 2,
      numeroDocumento: '',
      fechaEmision: '2026-02-28',
      montoSujetoGrav: 100,
      codigoRetencionMH: '22',
      ivaRetenido: 1,
      descripcion: 'Retención',
    },
    {
      numItem: 2,
      tipoDte: '03',
      tipoGeneracion: 1,
      numeroDocumento: '77',
      fechaEmision: '2024-05-13',
      montoSujetoGrav: 250.5,
      codigoRetencionMH: 'C4',
      ivaRetenido: 2.51,
      descripcion: 'Flete',
    },
  ]);
  // The total adds lines already rounded: 1 + 2.51 = 3.51. The words spell the tax withheld, not
  // the base.
  expect(documento.resumen).toMatchObject({
    totalSujetoRetencion: 350.5,
    totalIva: 0,
    totalIvaRetenido: 3.51,
    totalLetras: 'TRES DÓLARES CON 51/100 USD',
  });
});

// The advice depends on the base. With 0.30 the base is fine and 0.003 rounds to zero, so a higher
// base is asked for; with a base of zero the document itself has to be looked at.
test.each([
  [
    [retener(100, 1), retener(0, 0)],
    'en el ítem 2, el monto sujeto a retención y el IVA retenido quedan en $0.00. El esquema fe-cr-v2 los exige mayores que cero. Revisa el documento que estás reteniendo.',
  ],
  [
    [retener(0.3, 0.003)],
    'en el ítem 1, el IVA retenido queda en $0.00. El esquema fe-cr-v2 los exige mayores que cero. Una retención sobre $0.30 se redondea a cero: hace falta una base más alta para que la retención llegue al centavo.',
  ],
  [
    [retener(0, 5)],
    'en el ítem 1, el monto sujeto a retención queda en $0.00. El esquema fe-cr-v2 los exige mayores que cero. Revisa el documento que estás reteniendo.',
  ],
])('%j is refused with its reason', (retenciones, motivo) => {
  expect(() => armar(retenciones)).toThrow(
    `El Comprobante de Retención no se puede emitir: ${motivo}`,
  );
});

test('the supplier lives where the request says, by name or by code', () => {
  // The codes go through as given, and a null street text becomes 'El Salvador'.
  const { receptor } = armar([retener(100, 1)], {
    clientDepartamento: '02',
    clientMunicipio: '15',
    clientDistrito: '10',
    clientDireccion: null,
  });
  expect(receptor.direccion).toEqual({
    departamento: '02',
    municipio: '15',
    distrito: '10',
    complemento: 'El Salvador',
  });
});

test('only a registered business withholds', () => {
  // The builder writes an empty `nrc` here instead of throwing, so the refusal has to come from
  // the gate.
  const documento = armar([retener(100, 1)], {}, unaEmpresa({ nrc: null }));
  expect(() => compuertaDeEsquema('07', documento)).toThrow('#/emisor/nrc');
});

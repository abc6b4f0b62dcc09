/*
 * Runs the picking rules as a row of touches, each one starting from the list that the one before
 * returned, and then checks what `conReferencias` makes of such a list for the withholding.
 */
import { expect, test } from 'vitest';
import { borradorNuevo } from '@/stores/factura/borrador';
import { alternarReferencia, MAXIMO_DE_REFERENCIAS } from './alternarReferencia';
import { conReferencias } from './conReferencias';
import type { DocumentoReferible } from './servidor';

/**
 * The cast lets the sample leave out the columns that these rules do not need. With `fecEmi` null,
 * the date has to come from `created_at`.
 */
const documento = (cambios: Partial<DocumentoReferible> = {}) =>
  ({
    document_type: '03',
    generation_code: 'A',
    // Past midnight in London, still the day before in El Salvador.
    created_at: '2026-12-02T03:00:00Z',
    total: 113,
    client_name: 'La Ceiba',
    client_nit: '0614-010190-101-1',
    fecEmi: null,
    ...cambios,
  }) as DocumentoReferible;

const elegir = (...documentos: DocumentoReferible[]) =>
  documentos.reduce<Parameters<typeof alternarReferencia>[0]>((lista, uno) => {
    const veredicto = alternarReferencia(lista, uno, '05');
    // A refusal throws, so a test cannot go on with fewer documents than it named.
    if (!veredicto.ok) throw new Error(veredicto.motivo);
    return veredicto.referencias;
  }, []);

test('a touch adds a document of the same client, another takes it out', () => {
  // The two NITs differ only in their dashes and count as one client. 03:00 UTC is 21:00 of the
  // day before in El Salvador, hence the first of December.
  const lista = elegir(
    documento(),
    documento({ generation_code: 'B', client_nit: '06140101901011' }),
  );
  expect(lista.map(({ numeroDocumento, fechaEmision }) => [numeroDocumento, fechaEmision])).toEqual(
    [
      ['A', '2026-12-01'],
      ['B', '2026-12-01'],
    ],
  );
  expect(elegir(documento(), documento())).toEqual([]);
});

test('documents of two clients, of two types, or too many, do not go into one note', () => {
  // Without any number it cannot be matched to the client already picked, so it is refused.
  const ajeno = documento({ generation_code: 'B', client_name: '', client_nit: null });
  expect(alternarReferencia(elegir(documento()), ajeno, '06')).toEqual({
    ok: false,
    motivo:
      'Ese documento es de otro cliente (sin nombre). Una nota de débito sólo puede referenciar documentos del MISMO cliente. Emitile una nota aparte.',
  });
  const retencion = documento({ generation_code: 'B', document_type: '07' });
  expect(alternarReferencia(elegir(documento()), retencion, '05').ok).toBe(false);
  // Fills the list with the codes '0' to '49'. Code 'A' would be number 51 and is refused, but '7'
  // is in the list already, so touching it takes it out and the limit does not matter.
  const muchos = elegir(
    ...Array.from({ length: MAXIMO_DE_REFERENCIAS }, (_, i) =>
      documento({ generation_code: `${i}` }),
    ),
  );
  expect(alternarReferencia(muchos, documento(), '05').ok).toBe(false);
  expect(alternarReferencia(muchos, documento({ generation_code: '7' }), '05').ok).toBe(true);
});

test('a note withholds as its first document did, until somebody says otherwise', () => {
  const retenido = documento({ ivaRete: 2.2 });
  const otro = documento({ generation_code: 'B', ivaRete: 0 });
  const nota = borradorNuevo('05', 'nota');
  const con = (antes: typeof nota, ...documentos: DocumentoReferible[]) => ({
    ...antes,
    ...conReferencias(antes, [...elegir(...documentos)]),
  });
  const suya = con(nota, retenido);
  expect(suya.enable_iva_retenido).toBe(true);
  // The first document is still the same, so the person's own choice stands although that document
  // withheld.
  expect(con({ ...suya, enable_iva_retenido: false }, retenido, otro).enable_iva_retenido).toBe(
    false,
  );
  // Another first document brings its own value, and an empty list, below, gives false.
  expect(con(suya, otro).enable_iva_retenido).toBe(false);
  expect(con(suya).enable_iva_retenido).toBe(false);
});

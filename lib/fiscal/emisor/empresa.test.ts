/*
 * Covers two questions asked about a company as an issuer: whether a document's environment agrees
 * with the company's, and which document types its capabilities open. The capability cases follow
 * the real path, from a company row through `capacidadesDesdeEmpresa` to `estadoDeTipo`.
 */
import { describe, expect, test } from 'vitest';
import { ambienteDeLaEmpresa, nombreDeAmbiente, verificarCoherencia } from '../ambientes';
import { CODIGOS_DTE } from '../tiposDte';
import { capacidadesDesdeEmpresa, estadoDeTipo } from './capacidades';

// Columns: the document's environment, the company's, and the verdict. A text stands for a refusal
// whose reason contains it; an object is the whole verdict. A mismatch is refused in both
// directions, each with its own reason, and '1' counts as no environment at all.
test.each([
  ['01', '01', { ok: true, ambiente: '01' }],
  [
    '01',
    '00',
    'El documento se armó para Producción y la empresa está en Pruebas. Emitirlo en producción sería transmitir sin estar autorizado.',
  ],
  [
    '00',
    '01',
    'El documento se armó para Pruebas y la empresa está en Producción. Emitirlo en pruebas dejaría la venta sin documento legal.',
  ],
  ['02', '01', '(llegó "02"; se espera "00" o "01")'],
  [undefined, '01', '(llegó null; se espera "00" o "01")'],
  ['01', '1', 'La empresa no tiene ambiente configurado (`mh_environment`).'],
  ['00', null, 'La empresa no tiene ambiente configurado (`mh_environment`).'],
])('a document for %s from a company in %s', (documento, empresa, esperado) => {
  const veredicto = verificarCoherencia(documento, { mh_environment: empresa });
  expect(veredicto).toEqual(
    typeof esperado === 'string'
      ? { ok: false, motivo: expect.stringContaining(esperado) }
      : esperado,
  );
});

// A missing environment stays null instead of turning into testing or production.
test('no environment is assumed', () => {
  expect(ambienteDeLaEmpresa(null)).toBeNull();
  expect(nombreDeAmbiente(null)).toBe('Sin configurar');
});

describe('capabilities', () => {
  test('a plain company issues seven types and is told how to get the others', () => {
    const capacidades = capacidadesDesdeEmpresa({});
    // Filters the whole catalogue, so a further type that needs a designation would break this
    // list.
    const cerrados = CODIGOS_DTE.filter((tipo) => !estadoDeTipo(tipo, capacidades).habilitado);
    expect(cerrados).toEqual(['07', '08', '09', '15']);
    expect(estadoDeTipo('08', capacidades)).toEqual({
      habilitado: false,
      motivo:
        'El Comprobante de Liquidación lo emite un Comisionista (quien vende por cuenta de terceros).',
      comoHabilitar: 'Activa “Vendo por cuenta de terceros” en Ajustes → Mi negocio.',
    });
  });

  test("the owner's switches win over classification and profile; a text is no switch", () => {
    // 'gran_contribuyente' alone would make `agenteRetencion` true, but the stored false wins. No
    // switch speaks of `facturaSimplificada`, so the profile's answer stands.
    const capacidades = capacidadesDesdeEmpresa({
      fiscal_classification: 'gran_contribuyente',
      fiscal_profile: 'simplificada',
      fiscal_capabilities: { agenteRetencion: false, donatario: true, comisionista: 'true' },
    });
    expect(capacidades).toMatchObject({
      agenteRetencion: false,
      donatario: true,
      comisionista: false,
      facturaSimplificada: true,
    });
  });
});

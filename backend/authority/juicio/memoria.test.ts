/*
 * Runs documents and events through dictaminar against a test database and checks which field is
 * objected to first. Builders make a valid document, sellado writes it straight into the store as
 * if it had been received, and objetado alters a candidate and submits it. The database is shared
 * by the tests, so they keep apart by giving their documents random codes. Within a test the order
 * matters: what has been sealed so far decides the next answer. The cases also rely on judging
 * alone leaving nothing stored.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { eventoDeContingencia } from '@/backend/functions/_comun/eventos/eventoDeContingencia';
import { eventoDeInvalidacion } from '@/backend/functions/_comun/eventos/eventoDeInvalidacion';
import { eventoDeRetorno } from '@/backend/functions/_comun/eventos/retorno';
import { type Respaldo, respaldoDePrueba } from '@/backend/pruebas/respaldoDePrueba';
import { insertar } from '@/backend/seed/crear';
import { buildDteJsonForType } from '@/emission/builders/buildDteJsonForType';
import { enContingencia } from '@/emission/builders/prepararDocumento';
import { unArticulo, unaEmpresa, unaSolicitud } from '@/emission/builders/pruebas/ejemplos';
import type { DocumentoLiquidado, DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { dictaminar } from '../recepcion';
import { decimoHabilDelMesSiguiente, diaDe, HORA_MS, masMeses } from './calendario';
import type { Json } from './Revision';

/** What the authority decides from what it has sealed before. */

const DE = { nit: '06142803901121', ambiente: '01' };
/**
 * Stored rows all carry this same seal, so an event that quotes any other text must fail on
 * selloRecibido.
 */
const SELLO = 'A'.repeat(40);
const OTRO_NIT = '06140202001028';
/**
 * Ages are given in hours throughout these helpers, so 3 * DIA is 72 hours ago.
 */
const DIA = 24;

let respaldo: Respaldo;
beforeAll(async () => {
  respaldo = await respaldoDePrueba();
});
afterAll(() => respaldo.cerrar());

const codigoNuevo = () => randomUUID().toUpperCase();
const codigoDe = (documento: Json): string => documento.identificacion.codigoGeneracion;
/**
 * A negative number gives a moment still to come: hace(-2) is two hours from now.
 */
const hace = (horas: number) => new Date(Date.now() - horas * HORA_MS);

/**
 * The age sets when the document was generated, not when it was received. Documents of one type
 * share a control number here and differ by their code.
 */
const armar = (tipo: string, cambios: Partial<DTERequest> = {}, horas = 0): Promise<Json> =>
  buildDteJsonForType(
    tipo,
    unaSolicitud(tipo, cambios),
    unaEmpresa(),
    codigoNuevo(),
    `DTE-${tipo}-M001P001-000000000000001`,
    hace(horas),
  );

/**
 * Inserts without judging, so a test can set up states that the rules might refuse, such as a
 * voided document or a report sealed days before its own period. The age here sets only the time
 * of receipt; an old document needs it passed to armar as well.
 */
async function sellado(porSellar: Json, horas = 0, estado = 'aceptado'): Promise<Json> {
  const documento = await porSellar;
  await insertar(respaldo.base, 'simulador.documentos', {
    ...DE,
    codigo_generacion: codigoDe(documento),
    documento,
    sello: SELLO,
    recibido_en: hace(horas),
    estado,
  });
  return documento;
}

/** The field that is objected to first; null for a seal. `cambios` are laid over its sections. */
async function objetado(porJuzgar: Json, cambios: Record<string, object> = {}) {
  const recibido = await porJuzgar;
  // Changes the received object in place. Where a section is a list only its first entry changes,
  // so a test of a second line has to build that line itself.
  for (const [seccion, cambio] of Object.entries(cambios))
    Object.assign(recibido[seccion][0] ?? recibido[seccion], cambio);
  const { selloRecibido, descripcionMsg, observaciones } = await dictaminar(
    respaldo.base,
    DE,
    recibido,
  );
  // Takes the name in brackets at the start of the message: "[resumen.totalPagar] ..." gives
  // resumen.totalPagar. A message without brackets falls back to observaciones, so an unexpected
  // refusal shows its reasons in the failed assertion.
  return selloRecibido ? null : (/^\[(.+?)\]/.exec(descripcionMsg!)?.[1] ?? observaciones);
}

const referencia = ({ identificacion }: Json) => ({
  tipoDocumento: identificacion.tipoDte,
  tipoGeneracion: 2,
  numeroDocumento: identificacion.codigoGeneracion,
  fechaEmision: identificacion.fecEmi,
});

/**
 * The changes are spread last, so a case can replace the item of 6 or the references.
 */
const sobre = (tipo: string, otro: Json, cambios: Partial<DTERequest> = {}) =>
  armar(tipo, {
    items: [unArticulo({ unitPrice: 6 })],
    documentosRelacionados: [referencia(otro)],
    ...cambios,
  });

/** With a line about another document too. */
async function yTambien(porArmar: Promise<Json>, otro: Json): Promise<Json> {
  const nota = await porArmar;
  const [linea] = nota.cuerpoDocumento;
  // Adds the reference and a line for it together. The line is worth nothing, so the second
  // document is named without changing the note's totals.
  nota.documentoRelacionado.push(referencia(otro));
  nota.cuerpoDocumento.push({
    ...linea,
    numItem: 2,
    numeroDocumento: codigoDe(otro),
    precioUni: 0,
    ventaGravada: 0,
    tributos: null,
  });
  return nota;
}

async function sinLineaSuya(porArmar: Promise<Json>): Promise<Json> {
  const nota = await porArmar;
  // After yTambien the last line is the one about the second document; dropping it leaves a
  // reference that no line uses.
  nota.cuerpoDocumento.pop();
  return nota;
}

const ANA = { nombre: 'Ana Rivas', tipoDocumento: '13', numDocumento: '012345678' };
const invalidar = (documento: Json) =>
  eventoDeInvalidacion(
    {
      documento,
      sello: SELLO,
      motivo: 'Se deshizo la venta',
      responsable: ANA,
      solicita: ANA,
      telefono: '22223333',
    },
    codigoNuevo(),
    new Date(),
  );
/**
 * Amounts are in whole cents: the default of 100 returns 1.00.
 */
const retornar = (documento: Json, centavos = 100) =>
  eventoDeRetorno(
    {
      documento,
      montos: [{ numItem: 1, monto: centavos }],
      anteriores: [],
      causa: 'Retorno de bienes',
    },
    codigoNuevo(),
    new Date(),
  );

test("terms end on the days of the manual's examples", () => {
  // Ten plain weekdays would end on 14 April and 14 May 2026. The later dates expected here show
  // that days off other than weekends are skipped too.
  expect(['2026-03-19', '2026-04-25'].map(decimoHabilDelMesSiguiente)).toEqual([
    '2026-04-20',
    '2026-05-15',
  ]);
  // November 30 plus three months has no such day in February, so it ends on the 28th instead of
  // running into March.
  expect(['2025-11-11', '2025-11-30'].map((dia) => masMeses(dia, 3))).toEqual([
    '2026-02-11',
    '2026-02-28',
  ]);
});

test('a note names standing documents of one type and of its own receptor, and stays within them', async () => {
  const credito = await sellado(armar('03'));
  const grande = await sellado(armar('03', { items: [unArticulo({ unitPrice: 113 })] }));
  // Each pair holds a note and the field it should fail on, or null if it should be sealed. In the
  // last one the larger document could cover 100, but the line for 100 is about the smaller: the
  // limit holds for each document, not for their sum.
  const casos: [Json, string | null][] = [
    [sobre('05', credito), null],
    [sobre('05', await armar('03')), 'documentoRelacionado.numeroDocumento'],
    [sobre('06', await sellado(armar('03'), 0, 'anulado')), 'documentoRelacionado.numeroDocumento'],
    [sobre('05', await sellado(armar('01'))), 'documentoRelacionado.tipoDocumento'],
    [
      yTambien(sobre('05', credito), await sellado(armar('07'))),
      'documentoRelacionado.tipoDocumento',
    ],
    [sobre('05', credito, { clientNit: OTRO_NIT }), 'receptor.numDocumento'],
    [sinLineaSuya(yTambien(sobre('05', credito), grande)), 'documentoRelacionado.numeroDocumento'],
    [
      yTambien(sobre('05', credito, { items: [unArticulo({ unitPrice: 100 })] }), grande),
      'resumen.montoTotalOperacion',
    ],
  ];
  for (const [nota, campo] of casos) expect(await objetado(nota)).toBe(campo);

  // One note of 6 fits in the credit and a second doesn't. The debit note of 6 then raises what
  // can be credited, so the same second note passes.
  await sellado(sobre('05', credito));
  expect(await objetado(sobre('05', credito))).toBe('resumen.montoTotalOperacion');
  await sellado(sobre('06', credito));
  expect(await objetado(sobre('05', credito))).toBeNull();
});

const MANDANTE = { nit: '0614-010100-101-9', nombre: 'Comercial Los Pinos' };

test('a sale made for a principal is corrected and settled for that principal, once and with its taxes', async () => {
  // The price of 113 includes VAT: 100 net and 13 of VAT. The tribute 59 adds 5, which is where
  // the figures in liquidar come from.
  const noche = unArticulo({ unitPrice: 113, tributos_especificos: [{ codigo: '59' }] });
  const porOtro = () => sellado(armar('03', { items: [noche], ventaTercero: MANDANTE }));
  const venta = await porOtro();
  const devuelta = { items: [{ ...noche, unitPrice: 100 }] };
  const suya = (ventaTercero: typeof MANDANTE | null) => ({
    ...devuelta,
    documentosRelacionados: [{ ...referencia(venta), ventaTercero }],
  });
  const liquidar = (documento: Json, cambios: Partial<DocumentoLiquidado> = {}) =>
    armar('08', {
      lcItems: [
        {
          tipoDte: documento.identificacion.tipoDte,
          tipoGeneracion: 2,
          numeroDocumento: codigoDe(documento),
          fechaEmision: documento.identificacion.fecEmi,
          ventaGravada: 100,
          ivaItem: 13,
          tributos: ['20', '59'],
          especificos: [{ codigo: '59', descripcion: 'Turismo', monto: 5 }],
          ...cambios,
        },
      ],
    });
  // Leaves the 5 of tribute 59 unsettled, so the summary states 0 where the sale charged 5.
  const sinTurismo = { tributos: ['20'], especificos: [] };
  const propia = await sellado(armar('03', { items: [noche] }));
  // An export is settled with its freight and insurance: 250 + 25 + 10 = 285. That is why 285
  // passes below and 250 doesn't.
  const exportada = await sellado(
    armar('11', {
      items: [unArticulo({ unitPrice: 250 })],
      flete: 25,
      seguro: 10,
      ventaTercero: MANDANTE,
    }),
  );
  const deExportacion = (exportaciones: number) =>
    liquidar(exportada, {
      ventaGravada: 0,
      ivaItem: 0,
      exportaciones,
      tributos: ['C3'],
      especificos: [],
    });
  // A note must carry over the principal of the sale it corrects. Settling 90 + 11.70 = 101.70
  // falls short of the 113 charged, and the sale without a principal can't be settled for one.
  const casos: [Json, string | null][] = [
    [armar('05', suya(MANDANTE)), null],
    [armar('05', suya(null)), 'ventaTercero.nit'],
    [armar('05', { ...devuelta, documentosRelacionados: [referencia(propia)] }), null],
    [
      armar('05', {
        ...devuelta,
        documentosRelacionados: [referencia(await sellado(armar('03')))],
      }),
      'resumen.montoTotalOperacion',
    ],
    [liquidar(venta), null],
    [liquidar(venta, sinTurismo), 'resumen.tributos.59'],
    [liquidar(venta, { ventaGravada: 90, ivaItem: 11.7 }), 'cuerpoDocumento.1.ventaGravada'],
    [liquidar(propia), 'cuerpoDocumento.1.numeroDocumento'],
    [deExportacion(285), null],
    [deExportacion(250), 'cuerpoDocumento.1.ventaGravada'],
  ];
  for (const [documento, campo] of casos) expect(await objetado(documento)).toBe(campo);
  // The same settlement passed above; once one is sealed, the sale counts as settled and the next
  // is refused.
  await sellado(liquidar(venta));
  expect(await objetado(liquidar(venta))).toBe('cuerpoDocumento.1.numeroDocumento');
  // The principal can't have the same NIT that the documents are sent under.
  expect(await objetado(armar('01', { ventaTercero: { ...MANDANTE, nit: DE.nit } }))).toBe(
    'ventaTercero.nit',
  );
});

describe('an invalidation', () => {
  test('tells the document as it is, with a replacement where its type asks for one', async () => {
    const credito = await sellado(armar('03'));
    const [otro, factura] = [await sellado(armar('03')), await sellado(armar('01'))];
    const reemplazo = (tipoAnulacion: number, codigoGeneracionR: string | null) => ({
      motivo: { tipoAnulacion },
      documento: { codigoGeneracionR },
    });
    // The replacements that fail are, in order: missing for type 1, given for type 2, unknown, the
    // document itself, and one of another type. The last case dates the event a day before its
    // document.
    const casos: [Record<string, object>, string | null][] = [
      [{}, null],
      [reemplazo(1, codigoDe(otro)), null],
      [reemplazo(1, null), 'documento.codigoGeneracionR'],
      [reemplazo(2, codigoDe(otro)), 'documento.codigoGeneracionR'],
      [reemplazo(3, codigoNuevo()), 'documento.codigoGeneracionR'],
      [reemplazo(1, codigoDe(credito)), 'documento.codigoGeneracionR'],
      [reemplazo(1, codigoDe(factura)), 'documento.codigoGeneracionR'],
      [reemplazo(4, null), 'motivo.tipoAnulacion'],
      [{ documento: { tipoDte: '01' } }, 'documento.tipoDte'],
      [{ documento: { selloRecibido: 'B'.repeat(40) } }, 'documento.selloRecibido'],
      [{ documento: { numDocumento: OTRO_NIT } }, 'documento.numDocumento'],
      [{ identificacion: { fecEmi: diaDe(hace(DIA)) } }, 'identificacion.fecEmi'],
    ];
    // The event is built anew for each case because objetado writes the changes into it. The
    // changes serve as the message, to tell which case failed.
    for (const [cambios, campo] of casos)
      expect(await objetado(invalidar(credito), cambios), JSON.stringify(cambios)).toBe(campo);
  });

  // The day counts stay clear of the limits whatever day the tests run. For type 03, ten days
  // can't reach the tenth working day of the next month, and sixty are past it.
  test.each([
    ['01', 80, null],
    ['01', 95, 'documento.selloRecibido'],
    ['03', 10, null],
    ['03', 60, 'documento.selloRecibido'],
  ])('of a "%s" sealed %d days ago', async (tipo, dias, campo) => {
    const documento = await sellado(armar(tipo, {}, dias * DIA), dias * DIA);
    expect(await objetado(invalidar(documento))).toBe(campo);
  });

  test('is held up by a note or a return, and not by a remission', async () => {
    const [credito, factura] = [await sellado(armar('03')), await sellado(armar('01'))];
    // The remission is judged before the note is sealed; afterwards the refusal would hide whether
    // a remission blocks.
    await sellado(sobre('04', credito));
    expect(await objetado(invalidar(credito))).toBeNull();
    await sellado(sobre('05', credito));
    await sellado(retornar(factura));
    for (const documento of [credito, factura])
      expect(await objetado(invalidar(documento))).toBe('documento.codigoGeneracion');
  });
});

test('a return has the dates and the receptor of its factura, and sums within it', async () => {
  // Three days old, so that a date five days back falls before the factura and today's date
  // differs from its own.
  const factura = await sellado(armar('01', { items: [unArticulo({ unitPrice: 226 })] }, 3 * DIA));
  const casos: [Record<string, object>, string | null][] = [
    [{}, null],
    [{ identificacion: { fecEmi: diaDe(hace(5 * DIA)) } }, 'identificacion.fecEmi'],
    [{ identificacion: { fecEmi: diaDe(hace(-2 * DIA)) } }, 'identificacion.fecEmi'],
    [{ documentoRelacionado: { fechaEmision: diaDe() } }, 'documentoRelacionado.fechaEmision'],
    [{ documento: { numDocumento: OTRO_NIT } }, 'documento.numDocumento'],
    [{ cuerpoDocumento: { codigoGeneracion: codigoNuevo() } }, 'cuerpoDocumento.codigoGeneracion'],
    [{ cuerpoDocumento: { ivaItem: 0 } }, 'cuerpoDocumento.1.ivaItem'],
    [{ resumen: { totalPagar: 2 } }, 'resumen.totalPagar'],
  ];
  for (const [cambios, campo] of casos)
    expect(await objetado(retornar(factura), cambios), JSON.stringify(cambios)).toBe(campo);

  // Returns 225.00 of 226.00 and leaves 1.00. Another 100 cents fit and 101 don't, so the one-cent
  // tolerance for stated figures isn't added to this limit.
  await sellado(retornar(factura, 22_500));
  expect(await objetado(retornar(factura, 100))).toBeNull();
  expect(await objetado(retornar(factura, 101))).toBe('resumen.montoTotalOperacion');
  const vieja = await sellado(armar('01', {}, 95 * DIA), 95 * DIA);
  expect(await objetado(retornar(vieja))).toBe('documentoRelacionado.fechaEmision');
});

describe('a contingency', () => {
  // The period is given in hours before now, start first: 5, 1 began five hours ago and ended one
  // hour ago.
  const informe = (documentos: { tipo: string; codigo: string }[], desde: number, hasta: number) =>
    eventoDeContingencia(
      {
        ambiente: '01',
        emisor: {
          nit: DE.nit,
          nombre: 'Las Flores',
          responsable: 'Ana Rivas',
          tipoEstablecimiento: '02',
          codEstableMH: 'M001',
          codPuntoVentaMH: 'P001',
          telefono: '22223333',
          correo: 'ventas@example.com',
        },
        tipo: 3,
        motivo: null,
        inicio: hace(desde),
        fin: hace(hasta),
        documentos,
      },
      codigoNuevo(),
      new Date(),
    );
  const uno = { tipo: '01', codigo: codigoNuevo() };

  // The refused periods end before they begin, end in the future, or ended 25 hours ago, one more
  // than the day allowed. The last row lists the same code twice.
  test.each([
    [[uno], 5, 1, null],
    [[uno], 1, 5, 'motivo.fFin'],
    [[uno], 5, -2, 'motivo.fFin'],
    [[uno], 30, 25, 'motivo.fFin'],
    [[{ ...uno, tipo: '15' }], 5, 1, 'detalleDTE.tipoDoc'],
    [[uno, uno], 5, 1, 'detalleDTE.codigoGeneracion'],
  ])('is reported once it is over, within a day (%#)', async (documentos, desde, hasta, campo) => {
    expect(await objetado(informe(documentos, desde, hasta))).toBe(campo);
  });

  // The three numbers are the document's cause, the hours since it was generated, and the hours
  // since the report was sealed. Each refused row departs from the first in one of its values: 8
  // hours is before the period's start at 5, and 73 is past the 72 of three days.
  test.each([
    ['as reported', '01', 3, 3, 0, null],
    ['of another type', '03', 3, 3, 0, 'identificacion.tipoDte'],
    ['for another cause', '01', 1, 3, 0, 'identificacion.tipoContingencia'],
    ['from before it began', '01', 3, 8, 0, 'identificacion.fecEmi'],
    ['after three days', '01', 3, 3, 73, 'identificacion.codigoGeneracion'],
  ])('is followed by a document %s', async (_, tipo, causa, generado, informado, campo) => {
    const documento = enContingencia(await armar(tipo, {}, generado), { tipo_contingencia: causa });
    // The document is refused until a report names it, which proves that the later answer comes
    // from the report.
    expect(await objetado(documento)).toBe('identificacion.codigoGeneracion');
    // The report names the document as type 01 whatever its real type, and that makes the 03 row
    // fail.
    await sellado(informe([{ tipo: '01', codigo: codigoDe(documento) }], 5, 1), informado);
    expect(await objetado(documento)).toBe(campo);
  });
});

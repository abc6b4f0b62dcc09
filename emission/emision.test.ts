import { afterAll, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { pasarA } from '@/backend/pruebas/negocioDePrueba';
import type { DTERequest, DTERequestItem } from '@/lib/fiscal/documentos/solicitud';
import { CODIGOS_DTE } from '@/lib/fiscal/tiposDte';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { unArticulo, unaSolicitud } from './builders/pruebas/ejemplos';
import { totalesDe } from './builders/totalesDe';
import type { EmissionResult } from './EmissionResult';
import { lineaQueSeCorta, negocioConectado } from './pruebas/negocioConectado';

const red = vi.hoisted(() => ({ hay: true }));
vi.mock('@/lib/device/red', () => ({ hayRed: async () => red.hay, escucharRed: () => () => {} }));
vi.mock('@/lib/device/abrirBase', () => ({ abrirBase: async () => null }));

/** Two calls of one phone share the way of a document; those of two phones meet at the backend. */
const telefonos = vi.hoisted(() => ({ son: 1 }));
vi.mock('./unaVez', async (original) => {
  const { unaVez } = await original<typeof import('./unaVez')>();
  const { porTurno } = await import('./porTurno');
  const porSuCuenta: typeof unaVez = (id, emitir) =>
    telefonos.son > 1 ? porTurno(id, emitir) : unaVez(id, emitir);
  return { unaVez: porSuCuenta };
});
vi.mock('@/lib/api/instalacion', () => ({
  idDeInstalacion: async () => (telefonos.son > 1 ? crypto.randomUUID() : 'el mismo'),
}));

let mundo: Awaited<ReturnType<typeof negocioConectado>>;
let emision: typeof import('./index');
const linea = lineaQueSeCorta();

beforeAll(async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  mundo = await negocioConectado();
  emision = await import('./index');
});
afterAll(() => mundo.respaldo.cerrar());
beforeEach(async () => {
  red.hay = true;
  telefonos.son = 1;
  linea.reparar();
  await mundo.sql('delete from simulador.hacienda');
  await mundo.sql('update privado.credenciales_mh set rechazos = 0');
  await mundo.sql(`update contingency_events set end_time = now(), status = 'processed'`);
});

const pedido = (tipo = '01', cambios: Partial<DTERequest> = {}) =>
  unaSolicitud(tipo, {
    ambiente: '00',
    dteId: crypto.randomUUID(),
    companyId: mundo.negocio.empresa.id,
    certificateId: mundo.negocio.certificateId,
    ...cambios,
  });

const EMPRESA = () => mundo.negocio.empresa.id;

const ultimoNumero = async () =>
  Number((await mundo.sql('select max(ultimo) as n from privado.numeracion'))[0]!.n ?? 0);

/** However it went: one row, one number, one document at the authority, and the seal is its own. */
async function esperarUnSoloDocumento({ dteId }: DTERequest, resultado: EmissionResult) {
  const fila = await mundo.filaDe(dteId);
  expect(fila, resultado.error).toMatchObject({ status: 'accepted' });
  expect(resultado).toMatchObject({
    success: true,
    invoiceId: dteId,
    controlNumber: fila.control_number,
    selloRecibido: fila.seal,
  });
  expect(
    await mundo.sql(
      `select sello, numero_control from simulador.documentos
        where estado = 'aceptado' and documento -> 'resumen' ->> 'observaciones' = $1`,
      dteId,
    ),
  ).toEqual([{ sello: fila.seal, numero_control: fila.control_number }]);
}
/** The authority's memory finds a sale again by these words, whatever its codes became. */
const conSeña = (cambios: Partial<DTERequest> = {}) => {
  const solicitud = pedido('01', cambios);
  return { ...solicitud, observaciones: solicitud.dteId };
};

test.each(CODIGOS_DTE)('a "%s" goes from its request to its seal', async (tipo) => {
  const solicitud = pedido(tipo);
  const resultado = await emision.createAndSubmitInvoice(solicitud);
  expect(resultado, resultado.error).toMatchObject({
    success: true,
    selloRecibido: expect.stringMatching(/^[0-9A-Z]{40}$/),
  });
  expect(await mundo.filaDe(solicitud.dteId)).toMatchObject({
    status: 'accepted',
    control_number: resultado.controlNumber,
    generation_code: resultado.metadata?.generationCode,
    seal: resultado.selloRecibido,
    environment: '00',
  });
});

const AHORA = "date_trunc('milliseconds', now())";
/** What the backend answers when it is asked for the hour. */
const ponerHora = (hora: string) =>
  mundo.sql(
    `create or replace function hora_del_servidor() returns timestamptz
       language sql security definer as $$ select ${hora} $$`,
  );

test('a document is of the day that the backend has, whatever the phone says', async () => {
  const atrasar = (dias: number) => ponerHora(`${AHORA} - interval '${dias} days'`);
  const solicitud = pedido();
  await atrasar(3);
  await emision.createAndSubmitInvoice(solicitud).finally(() => atrasar(0));
  const emission_date = diaSV(Date.now() - 3 * 86_400_000);
  expect(await mundo.filaDe(solicitud.dteId)).toMatchObject({ emission_date });
});

describe('no number is spent on what the authority would refuse', () => {
  test.each<[string, Partial<DTERequest>, RegExp]>([
    ['without articles', { items: [] }, /al menos un producto/],
    ['for the other environment', { ambiente: '01' }, /se armó para Producción/],
    ['without an address', { clientDepartamento: null }, /sin la dirección completa/],
    ['refused by the schema', { clientDescActividad: 'x'.repeat(151) }, /^DTE 03: /],
    ['refused by the draft rules', { paymentMethod: '98', pagos: null }, /• .*forma de pago/],
    ['with a place that cannot be read', { locationId: 'ilegible' }, /el lugar de la venta/],
  ])('%s', async (_, cambios, motivo) => {
    const antes = await ultimoNumero();
    const solicitud = pedido('03', cambios);
    const resultado = await emision.createAndSubmitInvoice(solicitud);
    expect(resultado).toMatchObject({ success: false, error: expect.stringMatching(motivo) });
    expect(await ultimoNumero()).toBe(antes);
    expect(await mundo.filaDe(solicitud.dteId)).toBeUndefined();
  });
});

type Caso = () => Promise<[DTERequest, EmissionResult]>;
const emitir = async (solicitud: DTERequest): ReturnType<Caso> => [
  solicitud,
  await emision.createAndSubmitInvoice(solicitud),
];

/** The hour is read on the last evening of a year, and all else happens later. */
async function alFinalDelAnio() {
  await mundo.sql('create sequence if not exists horas');
  await mundo.sql('alter sequence horas restart');
  await ponerHora(
    `case nextval('horas') when 1 then '2025-12-31T23:59:59-06'::timestamptz else ${AHORA} end`,
  );
  return emitir(conSeña()).finally(() => ponerHora(AHORA));
}

describe('one document, one number, one seal', () => {
  test.each<[string, Caso]>([
    [
      'two quick presses',
      async () => {
        const solicitud = conSeña();
        const [, segunda] = await Promise.all([emitir(solicitud), emitir(solicitud)]);
        return segunda;
      },
    ],
    [
      'pressed again after it went well',
      async () => {
        const solicitud = conSeña();
        await emitir(solicitud);
        return emitir(solicitud);
      },
    ],
    [
      'the answer of the authority is lost on the way to the phone',
      async () => {
        await mundo.hacienda({ modo: 'acepta_y_corta' });
        return emitir(conSeña());
      },
    ],
    [
      'the answer to storing it is lost',
      async () => {
        linea.cortar(/POST .*\/dtes/, 'despues', 1);
        return emitir(conSeña());
      },
    ],
    [
      'the connection goes for good, and the person tries again',
      async () => {
        const solicitud = conSeña();
        linea.caerTras(/submit-to-mh/);
        red.hay = false;
        expect((await emitir(solicitud))[1]).toMatchObject({
          success: false,
          error: expect.stringContaining('No hay conexión'),
        });
        linea.reparar();
        return emitir(solicitud);
      },
    ],
    [
      'refused, corrected and sent again',
      async () => {
        const solicitud = conSeña({ items: [unArticulo({ description: 'Sin aceptar' })] });
        await mundo.hacienda({ modo: 'rechaza', codigo_msg: '020', veces: 1 });
        const [, rechazada] = await emitir(solicitud);
        expect(rechazada).toMatchObject({ success: false, rechazo: { choque: null } });
        const { control_number } = await mundo.filaDe(solicitud.dteId);
        const corregida = { ...solicitud, items: [unArticulo({ unitPrice: 22.6 })] };
        const resultado = await emision.correctRejectedInvoice(
          solicitud.dteId!,
          solicitud.companyId!,
          corregida,
        );
        expect(await mundo.filaDe(solicitud.dteId)).toMatchObject({ control_number, total: 22.6 });
        return [corregida, resultado];
      },
    ],
    [
      'refused, corrected and saved for want of a certificate, sent later',
      async () => {
        const solicitud = conSeña();
        await mundo.hacienda({ modo: 'rechaza', codigo_msg: '020', veces: 1 });
        await emitir(solicitud);
        const { control_number } = await mundo.filaDe(solicitud.dteId);
        const corregida = { ...solicitud, items: [unArticulo({ unitPrice: 22.6 })] };
        const { guardarBorrador } = await import('./guardarBorrador');
        await guardarBorrador(corregida, totalesDe(corregida));
        const resultado = await emision.submitDraftInvoiceToMH(solicitud.dteId!, EMPRESA());
        expect(await mundo.filaDe(solicitud.dteId)).toMatchObject({
          control_number,
          dte_json: { resumen: { totalPagar: 22.6 } },
        });
        return [corregida, resultado];
      },
    ],
    [
      'refused for the data of the company, mended there and sent as it was',
      async () => {
        const solicitud = conSeña();
        await mundo.hacienda({ modo: 'rechaza', codigo_msg: '020', veces: 1 });
        await emitir(solicitud);
        await mundo.sql(
          `update companies set legal_name = 'Nombre Nuevo' where id = $1`,
          EMPRESA(),
        );
        const resultado = await emision.submitDraftInvoiceToMH(solicitud.dteId!, EMPRESA());
        expect((await mundo.filaDe(solicitud.dteId)).dte_json).toMatchObject({
          emisor: { nombre: 'Nombre Nuevo' },
          cuerpoDocumento: [{ descripcion: 'Café molido' }],
        });
        return [solicitud, resultado];
      },
    ],
    [
      'refused last year, sent again with a number of this one',
      async () => {
        const solicitud = conSeña();
        await mundo.hacienda({ modo: 'rechaza', codigo_msg: '020', veces: 1 });
        const [, rechazada] = await emitir(solicitud);
        await mundo.sql(
          `update dtes set emission_date = '2025-12-31', dte_json = jsonb_set(dte_json::jsonb,
             '{identificacion,fecEmi}', '"2025-12-31"')::json where id = $1`,
          solicitud.dteId,
        );
        const resultado = await emision.submitDraftInvoiceToMH(solicitud.dteId!, EMPRESA());
        expect(resultado.controlNumber).not.toBe(rechazada.rechazo?.numeroControl);
        return [solicitud, resultado];
      },
    ],
    [
      'dated on the last day of a year and numbered on the first of the next',
      async () => {
        await emitir(conSeña());
        await mundo.sql(
          `insert into dtes (company_id, document_type, status, environment, emission_date, control_number)
           select company_id, '01', 'rejected', ambiente, '2025-12-31',
                  'DTE-01-' || serie || '-' || lpad((ultimo + 1)::text, 15, '0')
             from privado.numeracion where ejercicio > 2025`,
        );
        return alFinalDelAnio();
      },
    ],
    [
      'sent again by two phones at once, after a refusal',
      async () => {
        const solicitud = conSeña();
        await mundo.hacienda({ modo: 'rechaza', codigo_msg: '020', veces: 1 });
        await emitir(solicitud);
        telefonos.son = 2;
        const reenviar = () => emision.submitDraftInvoiceToMH(solicitud.dteId!, EMPRESA());
        const [uno, otro] = await Promise.all([reenviar(), reenviar()]);
        expect(otro).toMatchObject({ success: true, selloRecibido: uno.selloRecibido });
        return [solicitud, uno];
      },
    ],
    [
      'saved without a certificate, and issued by two phones at once',
      async () => {
        const solicitud = conSeña();
        const { guardarBorrador } = await import('./guardarBorrador');
        await guardarBorrador(solicitud, totalesDe(solicitud));
        telefonos.son = 2;
        const enviar = () => emision.submitDraftInvoiceToMH(solicitud.dteId!, EMPRESA());
        const [uno, otro] = await Promise.all([enviar(), enviar()]);
        expect(otro).toMatchObject({ success: true, controlNumber: uno.controlNumber });
        return [solicitud, uno];
      },
    ],
    [
      'its number and the next one belong to other documents',
      async () => {
        const ocupados = await ocupar(2);
        const [solicitud, resultado] = await emitir(conSeña());
        expect(resultado.numeracionAdelantada).toMatchObject({
          ocupados,
          aviso: expect.stringMatching(
            /^Hacienda ya tenía las facturas N\.º \d+ y \d+ de tu negocio/,
          ),
        });
        return [solicitud, resultado];
      },
    ],
  ])('%s', async (_, caso) => esperarUnSoloDocumento(...(await caso())));
});

test.each<[string, string, Partial<DTERequestItem>, () => unknown]>([
  [
    'the phone lost its connection',
    '01',
    { description: 'Té, al mismo precio' },
    () => linea.caerTras(/submit-to-mh/),
  ],
  [
    'the authority fell silent',
    '15',
    { unitPrice: 22.6 },
    async () => {
      await mundo.hacienda({ modo: 'acepta_y_calla', veces: 1 });
      await mundo.hacienda({ para: 'consulta', modo: 'sin_respuesta', veces: 1 });
    },
  ],
])(
  'a document that got through while %s does not pass for its changed one',
  async (_, tipo, cambio, romper) => {
    const solicitud = pedido(tipo);
    await romper();
    expect((await emitir(solicitud))[1].success).toBe(false);
    linea.reparar();
    const cambiada = { ...solicitud, items: [unArticulo(cambio)] };
    expect((await emitir(cambiada))[1]).toMatchObject({
      success: false,
      error: expect.stringContaining('antes de tu último cambio, por $11.30'),
    });
    expect(await mundo.filaDe(solicitud.dteId)).toMatchObject({
      status: 'accepted',
      total: 11.3,
      solicitud: { items: solicitud.items },
    });
  },
);

test('a changed sale is not handed over, nor said to be sent, while its first version may be out', async () => {
  const solicitud = pedido();
  await mundo.hacienda({ modo: 'acepta_y_calla' });
  await mundo.hacienda({ para: 'consulta', modo: 'sin_respuesta' });
  linea.caerTras(/submit-to-mh/);
  await emitir(solicitud);
  linea.reparar();
  const cambiada = { ...solicitud, items: [unArticulo({ unitPrice: 22.6 })] };
  expect((await emitir(cambiada))[1]).toMatchObject({
    success: false,
    error: expect.stringContaining('aún no se sabe si este documento ya había salido'),
  });
  expect(await mundo.filaDe(solicitud.dteId)).toMatchObject({ status: 'draft', total: 22.6 });
  await mundo.sql('delete from simulador.hacienda');
  expect(await emision.submitDraftInvoiceToMH(solicitud.dteId!, EMPRESA())).toMatchObject({
    success: false,
    error: expect.stringContaining('antes de tu último cambio, por $11.30'),
  });
});

/** The authority holds the next numbers for documents of another system. */
async function ocupar(cuantos: number): Promise<string[]> {
  const siguiente = (await ultimoNumero()) + 1;
  const numeros = Array.from(
    { length: cuantos },
    (_, i) => `DTE-01-M001P001-${String(siguiente + i).padStart(15, '0')}`,
  );
  for (const numero of numeros)
    await mundo.sql(
      'insert into simulador.documentos (nit, numero_control) values ($1, $2)',
      mundo.negocio.nit,
      numero,
    );
  return numeros;
}

test('a series that lags behind is given up after the fourth number', async () => {
  const ocupados = await ocupar(4);
  const [solicitud, resultado] = await emitir(conSeña());
  expect(resultado).toMatchObject({
    success: false,
    invoiceId: solicitud.dteId,
    numeracionAtrasada: { ocupados },
    error: expect.stringContaining('cuál fue su ÚLTIMA factura'),
  });
  expect(await mundo.filaDe(solicitud.dteId)).toMatchObject({ status: 'rejected' });
});

describe('while the authority cannot be reached', () => {
  const FUNCIONES = /submit-to-mh/;
  const CAUSAS: [string, number, () => unknown][] = [
    ['it does not answer', 1, () => mundo.hacienda({ modo: 'sin_respuesta' })],
    ['the backend does not answer', 2, () => linea.cortar(FUNCIONES)],
    [
      'the phone has no network',
      3,
      () => {
        red.hay = false;
        linea.cortar(FUNCIONES);
      },
    ],
  ];

  test.each(CAUSAS)('%s: the client takes the signed document along', async (_, tipo, romper) => {
    await romper();
    const [solicitud, resultado] = await emitir(conSeña());
    expect(resultado).toMatchObject({
      success: true,
      estadoTransitorio: {
        tipoContingencia: tipo,
        aviso: expect.stringMatching(/^Entrégale el documento al cliente: está firmado/),
      },
    });
    const fila = await mundo.filaDe(solicitud.dteId);
    expect(fila).toMatchObject({
      status: 'transitorio',
      signature: expect.any(String),
      tipo_contingencia: tipo,
      dte_json: { identificacion: { tipoOperacion: 2, tipoContingencia: tipo } },
    });

    // What is issued meanwhile belongs to the same event, and nobody tries to send it.
    const [despues, otro] = await emitir(conSeña());
    expect(otro.estadoTransitorio?.tipoContingencia).toBe(tipo);
    expect(await mundo.filaDe(despues.dteId)).toMatchObject({
      contingency_event_id: fila.contingency_event_id,
    });

    await mundo.sql('delete from simulador.hacienda');
    linea.reparar();
    for (const { dteId } of [solicitud, despues]) {
      const enviado = await emision.submitDraftInvoiceToMH(dteId!, EMPRESA(), '00');
      await esperarUnSoloDocumento({ ...solicitud, dteId }, enviado);
    }
  });

  test('one that does not say why takes the cause from its event', async () => {
    await mundo.hacienda({ modo: 'sin_respuesta' });
    const [solicitud] = await emitir(conSeña());
    await mundo.sql('delete from simulador.hacienda');
    await mundo.sql(
      `update dtes set status = 'draft', dte_json = jsonb_set(dte_json::jsonb,
         '{identificacion,tipoContingencia}', 'null')::json where id = $1`,
      solicitud.dteId,
    );
    const resultado = await emision.submitDraftInvoiceToMH(solicitud.dteId!, EMPRESA());
    await esperarUnSoloDocumento(solicitud, resultado);
    expect((await mundo.filaDe(solicitud.dteId)).dte_json).toMatchObject({
      identificacion: { tipoOperacion: 2, tipoContingencia: 1, motivoContin: null },
    });
  });

  test('refused after its report and mended the day after, it stays within what was reported', async () => {
    await mundo.hacienda({ modo: 'sin_respuesta' });
    const [solicitud] = await emitir(conSeña());
    await mundo.sql('delete from simulador.hacienda');
    await mundo.hacienda({ modo: 'rechaza', codigo_msg: '020', veces: 1 });
    await emision.submitDraftInvoiceToMH(solicitud.dteId!, EMPRESA());

    const [fecEmi, horEmi] = [diaSV(Date.now() - 86_400_000), '10:00:00'];
    await mundo.sql(
      `update dtes set emission_date = $2, dte_json = (dte_json::jsonb || jsonb_build_object(
           'identificacion', dte_json::jsonb -> 'identificacion' || $3::jsonb))::json
        where id = $1`,
      solicitud.dteId,
      fecEmi,
      { fecEmi, horEmi },
    );
    await mundo.sql(
      `update simulador.documentos set documento = (documento::jsonb || jsonb_build_object(
           'motivo', documento::jsonb -> 'motivo' || $1::jsonb))::json
        where documento -> 'detalleDTE' is not null`,
      { fInicio: fecEmi, hInicio: horEmi, fFin: fecEmi, hFin: horEmi },
    );
    const resultado = await emision.correctRejectedInvoice(solicitud.dteId!, EMPRESA(), solicitud);
    await esperarUnSoloDocumento(solicitud, resultado);
    expect((await mundo.filaDe(solicitud.dteId)).dte_json).toMatchObject({
      identificacion: { fecEmi, horEmi },
    });
  });

  test('a type that may not wait stays a draft, and the next try sends it', async () => {
    const solicitud = pedido('08');
    await mundo.hacienda({ modo: 'sin_respuesta', veces: 1 });
    expect((await emitir(solicitud))[1]).toMatchObject({
      success: false,
      invoiceId: solicitud.dteId,
    });
    expect(await mundo.filaDe(solicitud.dteId)).toMatchObject({ status: 'draft' });
    expect((await emitir(solicitud))[1]).toMatchObject({ success: true });
  });

  test('one that could not even be signed is finished by the background retransmission', async () => {
    await mundo.sql(
      'insert into contingency_events (company_id, tipo_contingencia) values ($1, 4)',
      EMPRESA(),
    );
    linea.cortar(/sign-dte/);
    const [solicitud, resultado] = await emitir(conSeña());
    expect(resultado).toMatchObject({
      success: true,
      estadoTransitorio: { tipoContingencia: 4, aviso: expect.stringContaining('sin firma') },
    });
    linea.reparar();
    const { setupAutoSync, retransmitirTransitorios } = await import('@/lib/db/sincronizacion');
    const enviados: EmissionResult[] = [];
    setupAutoSync(async (...documento) => {
      enviados.push(await emision.submitDraftInvoiceToMH(...documento));
      return enviados.at(-1)!;
    })();
    expect(await retransmitirTransitorios()).toEqual({ intentados: 1, sellados: 1 });
    await esperarUnSoloDocumento(solicitud, enviados[0]!);
  });

  test('one that midnight overtakes says the day on which it is handed over', async () => {
    await mundo.sql(
      'insert into contingency_events (company_id, tipo_contingencia) values ($1, 4)',
      EMPRESA(),
    );
    const [{ dteId }, resultado] = await alFinalDelAnio();
    expect(resultado, resultado.error).toMatchObject({ success: true });
    expect(await mundo.filaDe(dteId)).toMatchObject({ emission_date: diaSV(Date.now()) });
  });
});

test('a sale refused as a test goes out as a real one, once; a real one is no test any more', async () => {
  const deCaja = (pagos: string[] = []) =>
    pedido('01', { cierre: { cobrada: pagos.length > 0, pagos } });
  const refusar = async (solicitud: DTERequest) => {
    await mundo.hacienda({ modo: 'rechaza', codigo_msg: '020', veces: 1 });
    expect((await emitir(solicitud))[1]).toMatchObject({ success: false });
    return solicitud;
  };
  const parte = crypto.randomUUID();
  const pruebas = [await refusar(deCaja()), await refusar(deCaja([parte]))];
  await mundo.sql(
    `insert into payments (id, venta_id, company_id, environment, amount, payment_method, created_at)
     values ($1, $2, $3, '00', 11.3, '01', now() - interval '2 days')`,
    parte,
    pruebas[1]!.dteId,
    EMPRESA(),
  );
  await pasarA(mundo.respaldo.base, '01');
  for (const prueba of pruebas) {
    const real = { ...prueba, ambiente: '01' };
    const [, resultado] = await emitir(real);
    expect(resultado, resultado.error).toMatchObject({ success: true });
    for (const repetir of [
      emision.createAndSubmitInvoice,
      (una: DTERequest) => emision.correctRejectedInvoice(una.dteId!, EMPRESA(), una),
    ])
      expect(await repetir(real)).toMatchObject({ success: true, invoiceId: resultado.invoiceId });
    expect(
      await mundo.sql(
        `select environment, amount::float, id = $2 as como_entro, created_at > now() - interval '1 day' as de_hoy
           from payments where dte_id = $1`,
        resultado.invoiceId,
        parte,
      ),
    ).toEqual([
      { environment: '01', amount: 11.3, como_entro: prueba === pruebas[1], de_hoy: true },
    ]);
  }

  const otra = await refusar({ ...deCaja(), ambiente: '01' });
  await pasarA(mundo.respaldo.base, '00');
  expect((await emitir({ ...otra, ambiente: '00' }))[1]).toMatchObject({
    success: false,
    error: expect.stringMatching(/^Este documento es real/),
  });
});

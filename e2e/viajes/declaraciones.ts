/*
 * Browser journeys in which an owner declares last month's sales to the tax authority, once from
 * simplified invoices and once from Z cuts and register closes. Rows are written straight into the
 * database, before the sign-in as the starting state and later as changes made elsewhere, and the
 * screen has to notice them when it rereads. Each declaration is confirmed in the app and then
 * compared with the accepted events in dte_events, so the amounts and item counts asserted here
 * depend on the seeded demo. The steps build on one another, since what has been declared decides
 * what is left to declare.
 */
import { strict as assert } from 'node:assert';
import { insertar } from '@/backend/seed/crear';
import { sembrarDemo } from '@/backend/seed/demo';
import { DEMO } from '@/backend/seed/ids';
import { mesDeHoy, mesEnPalabras, otroMes } from '@/lib/utils/fechas/mes';
import { enRuta, entrarComo } from '../entrar';
import { irA } from '../irA';
import { manos } from '../manos';
import type { Viaje } from '../viaje';

/**
 * Worked out from today, because the journeys need a month that has already ended; the current one
 * cannot be declared yet.
 */
const MES_PASADO = otroMes(mesDeHoy(), -1);
const SIN_TERMINAR = 'El mes todavía no termina: declara cuando cierre.';

/**
 * Expects a seeded database, since it signs in with the owner's address. It returns the shortcuts
 * for finding things on her page.
 */
async function entrar({ pagina, respaldo }: Viaje) {
  await entrarComo(pagina, respaldo, 'duena@ejemplo.test');
  await enRuta(pagina, 'Home');
  return manos(pagina);
}

/**
 * The given fields are spread last, so a caller can replace a default such as location_id. The day
 * needs two digits because it is pasted into the date.
 */
const cerrar = ({ respaldo }: Viaje, dia: string, cierre: object) =>
  insertar(respaldo.base, 'cierres_caja', {
    company_id: DEMO.panaderia,
    location_id: DEMO.casaMatriz,
    fecha: `${MES_PASADO}-${dia}`,
    ...cierre,
  });

/**
 * Oldest first, so the last element is the newest declaration. Refused events are left out, and
 * the cast to float lets totals be compared as numbers.
 */
const declaraciones = ({ respaldo }: Viaje) =>
  respaldo.base.consulta<{ periodo: string | null; total: number; items: number }>(
    `select periodo, (event_json -> 'resumen' ->> 'total')::float as total,
            json_array_length(event_json -> 'cuerpoDocumento') as items
       from dte_events where event_type = '17' and status = 'accepted' order by created_at`,
  );

/** Last month's simplified invoices go once, lock their closes, and one of them is taken back. */
export async function elMesPasadoSeDeclara(viaje: Viaje) {
  const { pagina, respaldo, foto } = viaje;
  await sembrarDemo(respaldo);
  await cerrar(viaje, '05', { tipo_documento: '02', doc_del: '1', doc_al: '1' });
  const created_at = `${MES_PASADO}-05T18:00:00Z`;
  // Two payments that must not count, one given back and one from environment '01'. Were either
  // taken in, the totals or the check for sales without a receipt further down would show it.
  for (const ajeno of [{ devuelto_en: created_at }, { environment: '01' }])
    await insertar(respaldo.base, 'payments', {
      ...{ company_id: DEMO.panaderia, amount: 8, payment_method: '01', created_at },
      ...ajeno,
    });
  const { boton, campo, texto } = await entrar(viaje);
  await irA(pagina, 'DeclaracionEOE');
  await texto(SIN_TERMINAR).waitFor();
  assert.equal(await boton('Declarar al MH').isEnabled(), false);
  await foto('sin-terminar');

  viaje.errorEsperado(/Failed to load resource/);
  // With the payments unreadable the total could be wrong, so the screen has to offer a retry and
  // no button to declare.
  await pagina.route('**/rest/v1/payments*', (pedido) => pedido.abort());
  await boton('Mes anterior').click();
  await boton('Reintentar').waitFor();
  assert.equal(await boton('Declarar al MH').count(), 0);
  await pagina.unroute('**/rest/v1/payments*');
  await boton('Reintentar').click();

  // The simulator refuses one event. The first attempt below stops at the changed book and does
  // not use this up, so it is the second attempt that gets 'Autorización pendiente'.
  await insertar(respaldo.base, 'simulador.hacienda', {
    para: 'evento',
    modo: 'rechaza',
    codigo_msg: 'MH_NOT_AUTHORIZED_EVENT',
    veces: 1,
  });
  // One full round: press, check the amount in the confirmation, confirm, wait for the answer and
  // close it. The usual amount is $37.40, which is $47.40 less the voided $10.
  const declarar = async (
    nombre: string,
    respuesta: string,
    monto = /^Vas a declarar \$37\.40 /,
  ) => {
    await boton(nombre).click();
    await texto(monto).waitFor();
    await boton('Declarar').click();
    await texto(respuesta).waitFor();
    await boton('OK').click();
  };
  // Another phone voids a receipt of $10 while the owner reads.
  await texto('Total a declarar').waitFor();
  await respaldo.base.consulta(
    'update fsv_documentos set anulado_at = now() where total = 10 and fecha_sv::text like $1',
    [`${MES_PASADO}%`],
  );
  // The page still holds the old $47.40, and confirming that stale amount has to be turned down
  // instead of declared.
  await declarar('Declarar al MH', 'El libro cambió: revísalo y declara otra vez.', /\$47\.40/);
  await texto('$19.95').waitFor();
  // A count takes the page as it stands, so the reread figure is awaited first.
  assert.equal(await texto(/sin comprobante/).count(), 0);
  await declarar('Declarar al MH', 'Autorización pendiente');
  await foto('por-declarar');
  await declarar('Declarar al MH', 'Declarado al MH');
  await texto('Ya declarado este mes').waitFor();
  // Declaring the same month again is answered as a success, yet the list checked at the end holds
  // a single declaration of 37.4.
  await declarar('Volver a declarar al MH', 'Declarado al MH');
  // The refusal comes from the database, so a declared close stays locked even for a change made
  // outside the app.
  await assert.rejects(
    respaldo.base.consulta(`update cierres_caja set notas = 'tarde'`),
    /ya llegó a Hacienda/,
  );

  await boton(/^¿Declaraste algo mal\?/).click();
  await boton(/Factura Simplificada de /).click();
  await campo('Al número').fill('1');
  // Typed with a decimal comma and without tax: 2.65 plus 13 % is 2.9945, which the confirmation
  // shows as $2.99.
  await campo('Monto gravado corregido (sin IVA)').fill('2,65');
  await foto('correccion');
  await boton('Enviar corrección al MH').click();
  await texto(/… por \$2\.99\./).waitFor();
  await boton('Enviar corrección').click();
  await texto('Corrección enviada').waitFor();
  await boton('OK').click();
  // The form is emptied once sent, so the same correction is not left ready to go out twice.
  assert.equal(await campo('Monto gravado corregido (sin IVA)').inputValue(), '');
  // The correction is an event of its own with no period, which keeps it apart from the month's
  // declaration.
  assert.deepEqual(await declaraciones(viaje), [
    { periodo: MES_PASADO, total: 37.4, items: 1 },
    { periodo: null, total: 2.99, items: 1 },
  ]);

  await boton('Volver').click();
  await boton('Mes siguiente').click();
  await texto(SIN_TERMINAR).waitFor();
}

/** Z cuts and the closes of other days and places make one declaration, with the cut captured last. */
export async function losTiquetesSeDeclaran(viaje: Viaje) {
  const { pagina, respaldo, foto } = viaje;
  await sembrarDemo(respaldo);
  const tiquetes = { tipo_documento: '97', doc_del: '1', doc_al: '20', venta_gravada: 113 };
  await cerrar(viaje, '08', { ...tiquetes, doc_del: '1240', doc_al: '1260' });
  // Same day as the close above but at another place, so the two count separately.
  await cerrar(viaje, '08', { ...tiquetes, location_id: DEMO.sucursal, efectivo_contado: 0 });
  const { boton, texto } = await entrar(viaje);
  await irA(pagina, 'ControlInterno');
  await texto('Nada que declarar este mes').waitFor();
  await boton('Mes anterior').click();
  await texto('8/2000').waitFor();
  await texto(/^Un día está en el libro de cortes Z y también en el cierre/).waitFor();
  await foto('mes');

  await boton('Capturar corte Z').click();
  await enRuta(pagina, 'CapturarCorteZ');
  // Inserted while the capture screen is open, in place of filling in its form. Going back has to
  // reread the month, where the count rises from 8 to 9 although the verdict is 'revisar'.
  await insertar(respaldo.base, 'cortes_z', {
    company_id: DEMO.panaderia,
    fecha: `${MES_PASADO}-20`,
    doc_del: 1,
    doc_al: 3,
    cantidad: 3,
    venta_gravada: 0,
    venta_exenta: 12,
    veredicto: 'revisar',
  });
  await pagina.goBack();
  await texto('9/2000').waitFor();
  await boton('Declarar al MH').click();
  // The amount in the question leaves out the exempt 12 of the new cut: 1,585.79 here and 1,597.79
  // in the event.
  await texto(
    `Vas a declarar 9 Z-reports ($1,585.79) de ${mesEnPalabras(MES_PASADO)} como Comprobante de Control Interno. No se puede deshacer.`,
  ).waitFor();
  await boton('Declarar').click();
  await texto('Declarado al MH').waitFor();
  await boton('OK').click();
  await texto('Ya declarado este mes').waitFor();
  await texto('Total a declarar').scrollIntoViewIfNeeded();
  await foto('declarado');
  assert.deepEqual(await declaraciones(viaje), [{ periodo: MES_PASADO, total: 1597.79, items: 9 }]);

  // On the 22nd one register left its cut, and the other one a close: its own cut is missing.
  const cortar = (caja: string, doc_del: number, doc_al: number) =>
    insertar(respaldo.base, 'cortes_z', {
      company_id: DEMO.panaderia,
      location_id: DEMO.casaMatriz,
      caja,
      fecha: `${MES_PASADO}-22`,
      doc_del,
      doc_al,
      cantidad: 10,
      venta_gravada: 10,
      gravada_es_bruta: false,
      veredicto: 'verificado',
    });
  await cerrar(viaje, '21', { ...tiquetes, doc_del: '21', doc_al: '40' });
  await cerrar(viaje, '22', { ...tiquetes, doc_del: '41', doc_al: '60' });
  await cortar('02', 5001, 5010);
  // Leaves for the capture screen and comes back without capturing anything, which makes the month
  // reread what was inserted meanwhile.
  const alVolver = async (aviso: string) => {
    await boton('Capturar corte Z').click();
    await enRuta(pagina, 'CapturarCorteZ');
    await pagina.goBack();
    await texto(aviso).waitFor();
  };
  // Presses through question and answer, then waits until the notice is gone before reading, and
  // returns the newest event.
  const declararLoQueFalta = async () => {
    for (const paso of ['Declarar al MH', 'Declarar', 'OK']) await boton(paso).click();
    await texto(/^Falta declarar/).waitFor({ state: 'detached' });
    return (await declaraciones(viaje)).at(-1);
  };
  await alVolver('Falta declarar un corte');
  await texto('Un día no se declara todavía').waitFor();
  await foto('falta-uno');
  // The 113 is the close of the 21st alone. The 22nd has to wait as a whole, including the cut
  // that is already there.
  assert.deepEqual(await declararLoQueFalta(), { periodo: MES_PASADO, total: 113, items: 1 });
  // The missing cut covers 41 to 60, the same numbers as the close of that day. The two cuts
  // replace the close, so the total is 2 × 11.30 = 22.60 and not 113 more.
  await cortar('03', 41, 60);
  await alVolver('Falta declarar 2 cortes');
  assert.deepEqual(await declararLoQueFalta(), { periodo: MES_PASADO, total: 22.6, items: 2 });
}

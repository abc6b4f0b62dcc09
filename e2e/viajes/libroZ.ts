/*
 * Captures cash register tapes in the app and checks how the book judges them: complete,
 * overlapping, or with tickets missing in between. Values go in by field label, and the verdicts
 * are read from the page or from `cortes_z`. The second journey starts from closings inserted
 * directly and checks that a late tape is stored once, under the day it belongs to. Both build on
 * exact ranges and amounts, so a changed number shifts the results expected further down.
 */
import { strict as assert } from 'node:assert';
import { insertar } from '@/backend/seed/crear';
import { DEMO } from '@/backend/seed/ids';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { conNegocios, enRuta, entrarComo } from '../entrar';
import { irA } from '../irA';
import { manos } from '../manos';
import type { Viaje } from '../viaje';

/** A tape pasted, a second one typed after a gap, an overlap refused twice, and the broken chain. */
export async function dosCintasYUnHueco({ pagina, respaldo, errorEsperado, foto }: Viaje) {
  errorEsperado(/status of 40[09]/);
  await conNegocios(respaldo);
  await entrarComo(pagina, respaldo, 'duena@ejemplo.test');
  await enRuta(pagina, 'Home');
  await irA(pagina, 'LibroZ');
  const { boton, campo, texto } = manos(pagina);
  // Fills in the order given and replaces what a field held, so a later call can correct a single
  // value and leave the rest.
  const escribir = async (campos: Record<string, string>) => {
    for (const [nombre, valor] of Object.entries(campos)) await campo(nombre).fill(valor);
  };
  const alerta = async (dice: string | RegExp) => {
    await texto(dice).waitFor();
    await boton('OK').click();
  };

  await texto('El libro está vacío').waitFor();
  await foto('1-vacio');
  await boton('Capturar el primer corte').click();
  await boton('Pegar el texto de la cinta').click();
  await escribir({ 'Texto de la cinta': 'LECTURA X\nDEL 1 AL 9' });
  await boton('Leer').click();
  await alerta(/^Esto es una lectura PARCIAL/);
  // A partial reading is turned down as a whole; not even its range reaches the form.
  assert.equal(await campo('Del').inputValue(), '');
  // The figures agree with each other: 1240 to 1389 are 150 tickets, and 1,130.00 with 13% tax
  // included is 1,000.00 plus 130.00.
  await escribir({
    'Texto de la cinta': `CORTE Z No. 145   CAJA 02\n${diaSV(Date.now())}\nTIQUETES DEL 1240 AL 1389
      TRANSACCIONES 150\nVENTAS GRAVADAS 1,130.00\nI.V.A. 13% 130.00\nTOTAL 1,130.00`,
  });
  await foto('2-cinta');
  await boton('Leer').click();
  await foto('3-leida');
  await texto(/^Es el primer corte Z/).scrollIntoViewIfNeeded();
  await foto('4-verificada');
  await boton('Guardar en el libro').click();
  await alerta('Corte guardado');

  await texto('Continua').waitFor();
  await boton('Capturar corte Z').click();
  // Starting at 1380 repeats 1380 to 1389, the ten tickets the message names. The comma in '56,50'
  // is a decimal one.
  await escribir({
    'Número de caja': '02',
    'Corte Z N.º': '146',
    Del: '1380',
    Al: '1404',
    '¿Cuántos emitió?': '10',
    'Ventas gravadas': '56,50',
    'Observaciones (opcional)': 'Se trabó el papel',
  });
  await texto(/Son 10 tiquetes repetidos/).waitFor();
  assert.ok(await boton('Ese rango se pisa con otro corte').isDisabled());
  await foto('5-pisado');
  // Clears the overlap but skips 1390 to 1394; 1395 to 1404 are the ten tickets declared.
  await escribir({ Del: '1395' });
  // Another phone stores those very tickets in the meantime.
  await respaldo.base.consulta(
    `insert into cortes_z (company_id, location_id, caja, fecha, doc_del, doc_al, cantidad, venta_gravada, veredicto)
     select company_id, location_id, caja, fecha - 40, 1404, 1404, 1, 0, 'revisar' from cortes_z`,
  );
  // The form was filled before ticket 1404 was stored elsewhere, so it still offers to save and
  // the refusal comes from the backend.
  await boton('Guardar para revisar').click();
  await boton('Sí').click();
  await alerta(/^Ese rango se pisa con un corte que ya está en el libro/);
  // Leaves 1404 out: 1395 to 1403 are nine.
  await escribir({ Al: '1403', '¿Cuántos emitió?': '9' });
  await boton('Guardar para revisar').click();
  await boton('Sí').click();
  await alerta('Corte guardado');

  await texto('La cadena está partida').waitFor();
  await texto('5 sin declarar').waitFor();
  // Sales without tax: 1,130.00 and 56.50 make 1,186.50, and divided by 1.13 that is 1,050.00. The
  // row from the other phone adds zero.
  await texto('$1,050.00').waitFor();
  await foto('6-libro');
}

/** It bears the morning's date until its close is found; practice closed that same day stays out. */
export async function laCintaDeAyerVaEnSuDia({ pagina, respaldo, errorEsperado, foto }: Viaje) {
  errorEsperado(/ERR_FAILED|status of 409/);
  await conNegocios(respaldo);
  const fecha = diaSV(Date.now() - 86_400_000);
  const cerrar = (doc_del: string, doc_al: string, mas: object) =>
    insertar(respaldo.base, 'cierres_caja', {
      ...{ company_id: DEMO.panaderia, fecha, tipo_documento: '97', doc_del, doc_al },
      ...mas,
    });
  await cerrar('900', '950', { location_id: DEMO.casaMatriz });
  // The order matters: the closing before this line belongs to practice and the one after it to
  // production, though both bear the same date.
  await respaldo.base.consulta(`update companies set mh_environment = '01'`);
  await cerrar('100', '150', { location_id: DEMO.casaMatriz, venta_gravada: 113 });
  await entrarComo(pagina, respaldo, 'duena@ejemplo.test');
  await enRuta(pagina, 'Home');
  // Yesterday may fall in the previous month, so the month is passed along.
  await irA(pagina, 'ControlInterno', { mes: fecha.slice(0, 7) });
  const { boton, campo, texto } = manos(pagina);
  await texto('Un día se cerró en Pruebas').waitFor();
  await foto('1-practica');

  await boton('Capturar').click();
  // The range counts both ends, 100 to 150 being 51, and 113 holds 100 plus 13 of tax. The date is
  // left alone, so the app has to ask about it.
  for (const [nombre, valor] of Object.entries({
    Del: '100',
    Al: '150',
    '¿Cuántos emitió?': '51',
    'Ventas gravadas': '113',
    IVA: '13',
  }))
    await campo(nombre).fill(valor);
  // The first answer is lost: the cut is stored once, under the day that was chosen.
  await pagina.route(
    '**/rest/v1/cortes_z*',
    (pedido) => pedido.fetch().then(() => pedido.abort()),
    {
      times: 1,
    },
  );
  // The request reaches the backend and only its answer is dropped, so the row exists although the
  // app sees a failure.
  await boton('Guardar en el libro').click();
  await foto('2-de-que-dia');
  await boton(/^Sí, es del/).click();
  await boton('OK').click();
  // The chosen day must survive the failed save, or the second try would go under another date.
  assert.equal(await campo('Fecha').inputValue(), fecha);
  await boton('Guardar en el libro').click();
  await texto('Corte guardado').waitFor();
  await boton('OK').click();
  await texto('Un mismo día en dos lugares').waitFor();
  await texto('1/2000').waitFor();
  // One row proves that the repeated save added nothing. The cast to text lets the date be
  // compared with the string.
  assert.deepEqual(await respaldo.base.consulta('select fecha::text from cortes_z'), [{ fecha }]);
}

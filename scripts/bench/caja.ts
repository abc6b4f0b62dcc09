/** A day of 500 sales among 10,000 documents, and one of 5,000 withdrawals, beside the demo's day. */
import { entrarComo } from '@/backend/pruebas/clienteDePrueba';
import { DEMO } from '@/backend/seed/ids';
import { diaGrande } from '@/e2e/diaGrande';
import { irA } from '@/e2e/irA';
import type { Respaldo } from '@/e2e/viaje';
import { armarDiaDeCaja } from '@/lib/caja/armarDiaDeCaja';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import {
  conDemo,
  conNegocioGrande,
  cronometrar,
  enInicio,
  mediana,
  peorCuadro,
  recoger,
} from './banco';

const hoy = diaSV(Date.now());
const dia = { p_company_id: DEMO.panaderia, p_fecha: hoy };

async function leer(respaldo: Respaldo) {
  const cliente = await entrarComo(respaldo, 'duena@ejemplo.test');
  // The middle of seven runs, so one slow request doesn't decide the figure.
  const tiempo = (hacer: () => unknown) => mediana(() => cronometrar(hacer), 7);
  return {
    'leído y sumado, ms': await tiempo(async () =>
      armarDiaDeCaja((await cliente.rpc('dia_de_caja', dia).throwOnError()).data),
    ),
    'cierre_del_dia, ms': await tiempo(() => cliente.rpc('cierre_del_dia', dia).throwOnError()),
  };
}

async function medir(respaldo: Respaldo) {
  const lecturas = await leer(respaldo);
  // Comes after the readings, which therefore see the day before this call, and before the phone
  // opens the history, where the click below needs an entry to press.
  await respaldo.base.consulta('select privado.cerrar_dias($1)', [hoy]);
  const pagina = await enInicio(respaldo);
  await irA(pagina, 'CierresHistorial');
  await pagina
    .getByRole('button', { name: /Casa matriz/ })
    .first()
    .click();
  // The detail must be on screen before frames are counted, or its loading would pass for slow
  // scrolling.
  await pagina.getByText(/^Documentos del día · /).waitFor();
  // The wheel acts on whatever lies under the pointer, so it is put over the detail first.
  await pagina.mouse.move(200, 500);
  // Sixty turns of 120 add up to 7,200 pixels.
  const cuadro = await peorCuadro(pagina, async () => {
    for (let vez = 0; vez < 60; vez += 1) await pagina.mouse.wheel(0, 120);
  });
  await pagina.close();
  return { ...lecturas, 'peor cuadro del detalle, ms': cuadro };
}

const grande = await conNegocioGrande(9_500);
await diaGrande(grande);
const conRetiros = await conDemo();
// Yesterday's closing ends at 06:00 UTC today, which is midnight in El Salvador. The withdrawals
// follow one millisecond apart, from 1 to 5,000, so all fall after that limit, within five seconds
// and at different instants.
await conRetiros.base.consulta(
  `with ayer as (
     insert into cierres_caja (company_id, fecha, efectivo_contado, hasta)
     values ($1, $2::date - 1, 0, ($2::date + interval '6 hours') at time zone 'UTC') returning company_id, hasta)
   insert into payments (company_id, payment_method, amount, payment_date, created_at)
   select company_id, 'retiro', 1, $2, hasta + i * interval '1 millisecond' from ayer, generate_series(1, 5000) i`,
  [DEMO.panaderia, hoy],
);
console.table({
  demo: await medir(await conDemo()),
  '500 ventas': await medir(grande),
  '5,000 retiros': await leer(conRetiros),
});
await recoger();

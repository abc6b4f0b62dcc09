/** A day of 500 sales among 10,000 documents, beside the demo's day. */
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

async function medir(respaldo: Respaldo) {
  const cliente = await entrarComo(respaldo, 'duena@ejemplo.test');
  const tiempo = (hacer: () => unknown) => mediana(() => cronometrar(hacer), 7);
  const lecturas = {
    'leído y sumado, ms': await tiempo(async () =>
      armarDiaDeCaja((await cliente.rpc('dia_de_caja', dia).throwOnError()).data),
    ),
    'cierre_del_dia, ms': await tiempo(() => cliente.rpc('cierre_del_dia', dia).throwOnError()),
  };

  await respaldo.base.consulta('select privado.cerrar_dias($1)', [hoy]);
  const pagina = await enInicio(respaldo);
  await irA(pagina, 'CierresHistorial');
  await pagina
    .getByRole('button', { name: /Casa matriz/ })
    .first()
    .click();
  await pagina.getByText(/^Documentos del día · /).waitFor();
  await pagina.mouse.move(200, 500);
  const cuadro = await peorCuadro(pagina, async () => {
    for (let vez = 0; vez < 60; vez += 1) await pagina.mouse.wheel(0, 120);
  });
  await pagina.close();
  return { ...lecturas, 'peor cuadro del detalle, ms': cuadro };
}

const grande = await conNegocioGrande(9_500);
await diaGrande(grande);
console.table({ demo: await medir(await conDemo()), '500 ventas': await medir(grande) });
await recoger();

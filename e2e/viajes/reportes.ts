import { strict as assert } from 'node:assert';
import { sembrarDemo } from '@/backend/seed/demo';
import { sembrarDocumentos } from '@/backend/seed/documentos';
import { DEMO } from '@/backend/seed/ids';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { enRuta, entrarComo } from '../entrar';
import { irA } from '../irA';
import { manos } from '../manos';
import type { Viaje } from '../viaje';

/** The year's revenue to the cent; a read that fails is told, never shown as zero. */
export async function elReporteDeLaDuena({ pagina, respaldo, errorEsperado, foto }: Viaje) {
  errorEsperado(/Failed to load resource|ERR_/);
  await sembrarDemo(respaldo);
  await sembrarDocumentos(respaldo);
  await entrarComo(pagina, respaldo, 'duena@ejemplo.test');
  await enRuta(pagina, 'Home');
  const reporte = pagina.getByTestId('ruta-Reportes');
  const { boton, texto } = manos(reporte);
  const cortar = (funcion: string) =>
    pagina.route(`**/rpc/${funcion}`, (pedido) => pedido.abort(), { times: 1 });

  await cortar('get_summary_stats');
  await irA(pagina, 'Reportes');
  await texto('No se pudieron cargar tus reportes').waitFor();
  assert.doesNotMatch(await reporte.innerText(), /\$/);
  await foto('sin-leer');
  await cortar('cobros_por_metodo');
  await boton('Reintentar').click();
  await texto('No se pudo cargar').waitFor();
  await texto('Aceptados').waitFor();

  await pagina.getByRole('radio', { name: '1 año' }).click();
  const [suma] = await respaldo.base.consulta<{ total: number }>(
    `select sum(case when document_type = '05' then -total else total end)::float as total from dtes
      where company_id = $1 and document_type in ('01', '03', '05', '06', '11') and status in ('accepted', 'draft')`,
    [DEMO.panaderia],
  );
  await texto('Mejor mes').waitFor();
  await texto(formatCurrency(suma!.total)).waitFor();
  await reporte.getByLabel(/^Cómo te pagan: /).waitFor();
  await texto(/ vendidos$/).waitFor();
  await pagina.getByRole('radio', { name: 'Lugares' }).click();
  await texto('Casa matriz').waitFor();
}

/** A member sees the closes, and their phone asks for nothing else. */
export async function elReporteDeUnaEmpleada({ pagina, respaldo, foto }: Viaje) {
  await sembrarDemo(respaldo);
  await entrarComo(pagina, respaldo, 'caja@ejemplo.test');
  await enRuta(pagina, 'Home');
  const pedidos: string[] = [];
  pagina.on('request', (pedido) => pedidos.push(pedido.url()));
  await irA(pagina, 'Reportes');
  const { boton, texto } = manos(pagina);
  await texto('De todas tus cajas').waitFor();
  await foto('empleada');
  assert.deepEqual(
    pedidos.filter((url) =>
      /get_summary|_por_|desglose|productos_y|jornadas|payroll|fiscal_period/.test(url),
    ),
    [],
  );
  await boton('Ver cierres').click();
  await enRuta(pagina, 'CierresHistorial');
}

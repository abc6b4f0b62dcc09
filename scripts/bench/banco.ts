/** What every area's figures are taken with: the demo, the same with a large business, and a stopwatch. */
import { randomUUID } from 'node:crypto';
import { fileURLToPath } from 'node:url';
import { chromium, type Locator, type Page } from 'playwright-core';
import type { Rutas } from '@/app/routes';
import { respaldoDePrueba } from '@/backend/pruebas/respaldoDePrueba';
import { sembrarDemo } from '@/backend/seed/demo';
import { DEMO } from '@/backend/seed/ids';
import { ordenarTablas } from '@/backend/server/tareas';
import { enRuta, entrarComo } from '@/e2e/entrar';
import { irA } from '@/e2e/irA';
import { hastaQue } from '@/e2e/manos';
import { negocioGrande } from '@/e2e/negocioGrande';
import type { Respaldo } from '@/e2e/viaje';
import { buildDteJsonForType } from '@/emission/builders/buildDteJsonForType';
import { generateNumeroControl } from '@/emission/builders/numeroControl';
import { unaSolicitud } from '@/emission/builders/pruebas/ejemplos';

const APP = fileURLToPath(new URL('../../dist/web', import.meta.url));
const DUENA = 'duena@ejemplo.test';

const navegador = await chromium.launch({
  executablePath: process.env.CHROMIUM || '/usr/bin/chromium',
});
const abiertos: Respaldo[] = [];

/** A backend with the demo: the baseline. */
export async function conDemo(): Promise<Respaldo> {
  const respaldo = await respaldoDePrueba({ app: APP });
  abiertos.push(respaldo);
  await sembrarDemo(respaldo);
  return respaldo;
}

/** The demo's bakery with 2,000 clients and products, and years of documents. */
export async function conNegocioGrande(documentos?: number): Promise<Respaldo> {
  const respaldo = await conDemo();
  await negocioGrande(respaldo, documentos);
  await ordenarTablas(respaldo.base);
  return respaldo;
}

/**
 * The bakery with so many sales a day, each with its whole document and its money, and as many simplified
 * invoices that have used up most of their range.
 */
export async function conVentasAlDia(alDia: number, dias: number): Promise<Respaldo> {
  const respaldo = await conDemo();
  const { base } = respaldo;
  const [empresa] = await base.consulta('select * from companies where id = $1', [DEMO.panaderia]);
  const documento = await buildDteJsonForType(
    '03',
    unaSolicitud('03', { ambiente: '00' }),
    empresa as never,
    randomUUID().toUpperCase(),
    generateNumeroControl('03', 'M001P001', '1'),
  );
  const ventas = alDia * dias;
  await negocioGrande(respaldo, ventas, { alDia, contenido: JSON.stringify(documento) });
  await base.consulta(
    `with rango as (
       insert into correlative_authorizations (company_id, tipo_documento, serie, rango_desde, rango_hasta, siguiente)
       values ($1, '02', 'B', 1, $2::int + 1000, $2::int + 1) returning id, serie
     ), recibos as (
       insert into fsv_documentos (company_id, correlativo, serie, total, fecha_sv, documento,
         correlative_authorization_id, created_at)
       select $1, i, r.serie, round(1 + i % 40 * 0.35, 2), privado.dia_sv(momento), f.documento, r.id, momento
         from rango r, (select documento from fsv_documentos where company_id = $1 limit 1) f,
              generate_series(1, $2::int) i,
              lateral (select now() - ($2::int - i) * interval '1 day' / $3::int as momento) m
       returning id, total, fecha_sv, created_at)
     insert into payments (company_id, fsv_documento_id, amount, payment_method, channel, payment_date, created_at)
     select $1, id, total, '01', 'pos', fecha_sv, created_at from recibos`,
    [DEMO.panaderia, ventas, alDia],
  );
  await base.consulta(
    `insert into payments (company_id, dte_id, amount, payment_method, channel, payment_date, created_at)
     select company_id, id, total, '01', 'pos', emission_date, created_at from dtes
      where document_type in ('01', '03') and status = 'accepted'`,
  );
  await ordenarTablas(base);
  return respaldo;
}

/** The owner's phone at Home; `lento` slows its processor that many times. */
export async function enInicio(respaldo: Respaldo, { lento = 1, correo = DUENA } = {}) {
  const pagina = await navegador.newPage({
    viewport: { width: 412, height: 915 },
    locale: 'es-SV',
    timezoneId: 'America/El_Salvador',
    hasTouch: true,
    baseURL: respaldo.url,
  });
  // The runner names inner functions through a helper that pages don't have.
  await pagina.addInitScript('globalThis.__name = (funcion) => funcion');
  await entrarComo(pagina, respaldo, correo);
  await enRuta(pagina, 'Home');
  await pagina.waitForLoadState('networkidle');
  const cdp = await pagina.context().newCDPSession(pagina);
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: lento });
  return pagina;
}

/** Milliseconds that something takes. */
export async function cronometrar(hacer: () => unknown): Promise<number> {
  const inicio = performance.now();
  await hacer();
  return Math.round(performance.now() - inicio);
}

export async function mediana(medir: () => Promise<number>, vueltas = 3): Promise<number> {
  const medidas: number[] = [];
  while (medidas.length < vueltas) medidas.push(await medir());
  return medidas.sort((a, b) => a - b)[vueltas >> 1]!;
}

export interface Apertura<R extends keyof Rutas> {
  ruta: R;
  parametros?: Rutas[R];
  /** What shows once the screen has its figures. */
  lista: (pantalla: Locator) => Locator;
  lento?: number;
}

/** From Home until a screen shows its figures, each time on a phone that remembers nothing. */
export const tiempoDeAbrir = <R extends keyof Rutas>(respaldo: Respaldo, apertura: Apertura<R>) =>
  mediana(async () => {
    const { ruta, parametros, lista, lento } = apertura;
    const pagina = await enInicio(respaldo, { lento });
    const ms = await cronometrar(async () => {
      await irA(pagina, ruta, parametros);
      // The browser driver's own waiting looks only twice a second, soon.
      await hastaQue(
        () =>
          lista(pagina.getByTestId(`ruta-${ruta}`))
            .first()
            .isVisible(),
        ruta,
      );
    });
    await pagina.close();
    return ms;
  });

/** A row for `console.table`: the same screen of a small business and of a large one. */
export async function compararAperturas<R extends keyof Rutas>(
  [chico, grande]: [Respaldo, Respaldo],
  apertura: Apertura<R>,
) {
  const base = await tiempoDeAbrir(chico, apertura);
  const ms = await tiempoDeAbrir(grande, apertura);
  return { 'chico, ms': base, 'grande, ms': ms, veces: Number((ms / base).toFixed(1)) };
}

/** The longest frame, in milliseconds, while something is done to the page. */
export async function peorCuadro(pagina: Page, hacer: () => Promise<unknown>): Promise<number> {
  const cuadros = await pagina.evaluateHandle(() => {
    const visto = { peor: 0, antes: 0, sigue: true };
    const mirar = (ahora: number) => {
      if (visto.antes) visto.peor = Math.max(visto.peor, ahora - visto.antes);
      visto.antes = ahora;
      if (visto.sigue) requestAnimationFrame(mirar);
    };
    requestAnimationFrame(mirar);
    return visto;
  });
  await hacer();
  return cuadros.evaluate((visto) => Math.round(Object.assign(visto, { sigue: false }).peor));
}

/** The last line of every file of figures. */
export async function recoger(): Promise<void> {
  await navegador.close();
  await Promise.all(abiertos.map((respaldo) => respaldo.cerrar()));
}

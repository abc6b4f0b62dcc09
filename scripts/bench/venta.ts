/** The point of sale with 2,000 products, on a processor slowed four times. */
import type { Locator, Page } from 'playwright-core';
import { pagarCobro, ultimoCobro } from '@/backend/pruebas/cobrosDePrueba';
import { enRuta } from '@/e2e/entrar';
import { irA } from '@/e2e/irA';
import { manos } from '@/e2e/manos';
import { conNegocioGrande, cronometrar, enInicio, mediana, recoger, tiempoDeAbrir } from './banco';

/**
 * Measures the point of sale on a slow processor: opening it, adding a product, charging in cash
 * and seeing a card payment arrive. Each figure stands beside a base, which is either another way
 * of doing the same work or a fixed goal. Helpers bring a new page up to the moment of interest,
 * and only the last step is timed. The table's entries are awaited in order, so no two
 * measurements compete.
 */
const lento = 4;
const respaldo = await conNegocioGrande(0);
const SEMITA = 'Semita alta, $1.25';
const conSemita = (pantalla: Locator) => pantalla.getByRole('button', { name: /^Pan francés, / });

/** From the touch until the frame after the total has changed. */
const tiempoDeUnToque = (pagina: Page) =>
  manos(pagina)
    .boton(SEMITA)
    .evaluate(
      (tarjeta) =>
        new Promise<number>((medido) => {
          const total = document.querySelector('[data-testid=total-del-ticket]')!;
          const inicio = performance.now();
          // Watches the total alone and is set before the click, so the change cannot slip by. The
          // timeout inside the frame callback ends the clock after that frame is painted.
          const oido = new MutationObserver(() => {
            oido.disconnect();
            requestAnimationFrame(() =>
              setTimeout(() => medido(Math.round(performance.now() - inicio))),
            );
          });
          oido.observe(total, { subtree: true, characterData: true, childList: true });
          (tarjeta as HTMLElement).click();
        }),
    );

async function toqueCon(lineas: number): Promise<number> {
  const pagina = await enInicio(respaldo, { lento });
  // Each line has an id and a name of its own, so 50 items are 50 lines and not one with a larger
  // quantity.
  const items = Array.from({ length: lineas }, (_, i) => ({
    id: `plato-${i}`,
    name: `Plato ${i}`,
    price: 1.35,
    qty: 1,
    tax_type: 'GRAVADO' as const,
  }));
  const mesaCobro = {
    cuentaId: crypto.randomUUID(),
    tableId: crypto.randomUUID(),
    etiqueta: 'Mesa 1',
    items,
    propinaCentavos: 0,
    partes: [],
  };
  await irA(pagina, 'PuntoDeVenta', { mesaCobro });
  await manos(pagina).texto('Ticket actual').waitFor();
  // Puts the open ticket away before the product cards are touched.
  await pagina.keyboard.press('Escape');
  await pagina.waitForLoadState('networkidle');
  // All nine touches fall on one page. Each adds to the total, and that change is what ends a
  // measurement.
  const ms = await mediana(() => tiempoDeUnToque(pagina), 9);
  await pagina.close();
  return ms;
}

/** A phone whose charge sheet is open over one product. */
async function porCobrar({ sinCanal = false } = {}) {
  const pagina = await enInicio(respaldo, { lento });
  if (sinCanal) {
    // A route that never connects to the server leaves the page with a silent socket, so no news
    // can come through it. It only takes hold of sockets opened later, hence the reload.
    await pagina.routeWebSocket(/realtime/, () => undefined);
    await pagina.reload();
    await enRuta(pagina, 'Home');
  }
  const { boton } = manos(pagina);
  await irA(pagina, 'PuntoDeVenta');
  await boton(SEMITA).click();
  await boton('Cobrar').click();
  await boton(/^Consumidor final/).click();
  // A trial click checks that the button could be pressed without pressing it, so the page is
  // handed over just before the charge.
  await boton('Cobrado en efectivo').click({ trial: true });
  return pagina;
}

async function hastaElSello(pagina: Page, boton: string): Promise<number> {
  await manos(pagina).boton(boton).click({ trial: true });
  await pagina.waitForTimeout(1_500);
  const ms = await cronometrar(async () => {
    await manos(pagina).boton(boton).click();
    await enRuta(pagina, 'InvoiceSuccess');
  });
  // The page given to this function is used up here; every run needs a new one.
  await pagina.close();
  return ms;
}

async function porElAsistente(): Promise<number> {
  const pagina = await enInicio(respaldo, { lento });
  const { boton } = manos(pagina);
  await irA(pagina, 'InvoiceType');
  // Each click waits for its button, which paces the steps; none of them is in the measured time.
  for (const nombre of [
    /^Factura\. /,
    /^Continuar a/,
    /^Agregar Semita alta/,
    'Agregar item',
    /^Revisar/,
  ])
    await boton(nombre).click();
  return hastaElSello(pagina, 'Enviar a Hacienda');
}

/** From the backend's knowing of a payment until its QR has left the screen. */
async function hastaVerElPago(sinCanal: boolean): Promise<number> {
  const pagina = await porCobrar({ sinCanal });
  await pagina.getByRole('radio', { name: 'Tarjeta' }).click();
  await manos(pagina)
    .boton(/^QR en pantalla/)
    .click();
  // A handle stays with this very element, where a locator would search again and could find
  // another.
  const qr = await pagina.getByLabel('Código QR de pago').first().elementHandle();
  await pagina.waitForTimeout(500);
  // Not awaited yet: the watch, one look a frame, has to be running before the payment is made.
  const visto = qr!.evaluate(
    (codigo) =>
      new Promise<number>((ya) => {
        const mirar = () => (codigo.isConnected ? requestAnimationFrame(mirar) : ya(Date.now()));
        mirar();
      }),
  );
  await pagarCobro(respaldo, (await ultimoCobro(respaldo))!);
  const pagado = Date.now();
  // The page may hear of the payment before pagarCobro returns: seen at 990 and returned at 1,000
  // gives 0, not -10. Both sides use Date.now because performance.now counts from a different
  // start in each.
  const ms = Math.max(0, (await visto) - pagado);
  await enRuta(pagina, 'InvoiceSuccess');
  await pagina.close();
  return ms;
}

const fila = (ms: number, base: number, que: string) => ({ ms, 'base, ms': base, base: que });

console.table({
  abrir: fila(
    await tiempoDeAbrir(respaldo, { ruta: 'PuntoDeVenta', lista: conSemita, lento }),
    await tiempoDeAbrir(respaldo, {
      ruta: 'Catalogo',
      lista: (pantalla) => pantalla.getByRole('button', { name: /^Café \d+, / }),
      lento,
    }),
    'el catálogo',
  ),
  'un toque, con 50 líneas': fila(await toqueCon(50), await toqueCon(1), 'con una línea'),
  'del efectivo al sello': fila(
    await mediana(async () => hastaElSello(await porCobrar(), 'Cobrado en efectivo')),
    await mediana(porElAsistente),
    'el asistente',
  ),
  'ver un pago, por el canal': fila(await mediana(() => hastaVerElPago(false)), 500, 'meta'),
  'ver un pago, sólo preguntando': fila(await hastaVerElPago(true), 3_500, 'meta'),
});
await recoger();

/*
 * Generates repeatable random requests for tests of the builders. A seed yields a number source,
 * which solicitudAlAzar passes down to the articles and uses itself for the remaining fields. All
 * draws advance the same state, so adding, removing or reordering one changes what every later
 * draw of that seed gives. The results are laid over the example request of the type.
 */
import type { DTERequest, DTERequestItem } from '@/lib/fiscal/documentos/solicitud';
import { gasFromPump } from '@/lib/fiscal/precios/gasFromPump';
import { RETENTION_CODES } from '@/lib/fiscal/precios/retenciones';
import { round2 } from '@/lib/utils/dinero/round2';
import { unArticulo, unaSolicitud } from './ejemplos';

type Azar = (hasta: number) => number;

/** Whole numbers below a bound, the same for the same seed (mulberry32): a failure comes back. */
export function azar(semilla: number): Azar {
  // The state lives in the closure, so two sources made from the same seed run independently and
  // give the same series.
  let s = semilla;
  return (hasta) => {
    // The bitwise or keeps the state a 32-bit integer; without it the sum would grow past what the
    // shifts can use.
    s = (s + 0x6d2b79f5) | 0;
    let t = Math.imul(s ^ (s >>> 15), 1 | s);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    // The unsigned shift makes the value non-negative, and dividing by 2 ** 32 leaves it below 1,
    // so the result runs from 0 to hasta - 1. A bound of 1 always gives 0.
    return Math.floor((((t ^ (t >>> 14)) >>> 0) / 2 ** 32) * hasta);
  };
}

/** The line of what a pump's display says. */
export function unDespacho(dollars: number, gallons: number): DTERequestItem {
  const despacho = gasFromPump({ dollars, gallons, fuelType: 'diesel' })!;
  // The breakdown travels on the item because especificosDe reads the FOVIAL and COTRANS amounts
  // of fuel from there instead of calculating them.
  return unArticulo({
    quantity: gallons,
    unitPrice: despacho.pumpPrice,
    gallons_input: gallons,
    total_paid: dollars,
    fuel_subtotal: despacho.subtotal,
    fuel_iva: despacho.iva,
    fuel_fovial: despacho.fovial,
    fuel_cotrans: despacho.cotrans,
    fuel_ventas_gravadas: despacho.ventasGravadas,
    fuel_pump_price: despacho.pumpPrice,
    fuel_base_precio: despacho.basePrecio,
    tributos_especificos: [{ codigo: 'D1' }, { codigo: 'C8' }],
  });
}

const varios = <T>(cuantos: number, uno: (i: number) => T): T[] =>
  Array.from({ length: cuantos }, (_, i) => uno(i));

function articulos(tipo: string, n: Azar, regalo: boolean): DTERequestItem[] {
  const esVenta = tipo === '01' || tipo === '03';
  // Only types 01 and 03 get fuel, one time in three, with one or two lines of it.
  const despachos = varios(esVenta && !n(3) ? 1 + n(2) : 0, () => {
    // Three times in four between 0.5 and 40.499 gallons, otherwise up to 4000.499, to reach large
    // amounts. The price per gallon below runs from 3.00 to 4.99.
    const galones = (500 + n(n(4) ? 40_000 : 4_000_000)) / 1000;
    return unDespacho(round2((galones * (300 + n(200))) / 100), galones);
  });
  // Without fuel there are 1 to 12 articles, with it none or one, so the list is never empty.
  const otros = varios(despachos.length > 0 ? n(2) : 1 + n(12), () =>
    unArticulo({
      quantity: 1 + n(3000) / (n(2) ? 1000 : 1),
      unitPrice: regalo ? n(2) / 100 : 1 + n(n(2) ? 999 : 99999) / 100,
      discount: n(3) ? 0 : n(9000) / 100,
      taxable: n(5) > 0,
      tributos_especificos: n(6) ? null : [{ codigo: ['59', '71', 'C5', 'A6'][n(4)]! }],
      tipo_donacion: 1 + n(3),
      depreciacion: regalo ? 0 : n(100) / 100,
    }),
  );
  return [...otros, ...despachos];
}

/** A request of the type with decimals, discounts, exempt lines, fuel, credit and all else it may have. */
export function solicitudAlAzar(tipo: string, n: Azar): DTERequest {
  // Takes the first example line as a template. Types without one leave it undefined, and the
  // field below then stays undefined too.
  const { retentionItems: [retencion] = [], lcItems: [liquidado] = [] } = unaSolicitud(tipo) as {
    [campo in 'retentionItems' | 'lcItems']?: NonNullable<DTERequest[campo]>;
  };
  const monto = () => 1 + n(99999) / 100;
  // All free, or so cheap that the VAT comes to nothing.
  const regalo = !n(8);
  return unaSolicitud(tipo, {
    ambiente: '00',
    items: articulos(tipo, n, regalo),
    paymentCondition: 1 + n(2),
    clientIsGC: !n(2),
    // Nobody tips for nothing: the authority wants a sale beside it.
    propinaCentavos: regalo ? 0 : n(2) * n(500),
    enableRetencionRenta: !n(2),
    rentaRate: [0.1, 0.2, 0.05][n(3)],
    flete: n(9000) / 100,
    seguro: n(900) / 100,
    tipoItemExpor: 1 + n(3),
    retentionItems:
      retencion &&
      varios(1 + n(5), () => {
        const { code, rate } = RETENTION_CODES[n(3)]!;
        const montoSujetoGrav = monto();
        // A code whose rate is zero or absent is given 5% here, and the product is left unrounded.
        const ivaRetenido = montoSujetoGrav * (rate || 0.05);
        return { ...retencion, codigoRetencionMH: code, montoSujetoGrav, ivaRetenido };
      }),
    lcItems:
      liquidado &&
      varios(1 + n(5), (i) => {
        const [ventaGravada, ventaExenta, exportaciones] = varios(3, () => round2(monto()));
        // Worked out from the sale already rounded to cents, so that both figures agree: 100.00
        // gives 13.00.
        const ivaItem = round2(ventaGravada! * 0.13);
        const tributos = ['20', 'C3'];
        // The last character becomes the line's index, 0 to 4, which keeps the numbers distinct
        // within one document.
        const numeroDocumento = liquidado.numeroDocumento.replace(/.$/, String(i));
        return {
          ...liquidado,
          numeroDocumento,
          ventaGravada,
          ventaExenta,
          exportaciones,
          ivaItem,
          tributos,
        };
      }),
  });
}

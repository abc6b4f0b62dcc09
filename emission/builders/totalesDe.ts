/*
 * Works out the amounts of a request without building its document. totalesDe looks up the
 * document type in POR_TIPO, and the entry found there runs the matching sums and returns only the
 * figures it has. These are laid over SIN_TOTALES, so whatever an entry leaves out is zero. Sales
 * and notes go through sinEstorbo, which tries the sums again without product taxes when the first
 * try fails.
 */
import type { TributoDelResumen } from '@/lib/fiscal/documentos/documento';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import type { TributoDeLinea } from '@/lib/fiscal/precios/tributos';
import { esTipoDte, type TipoDte } from '@/lib/fiscal/tiposDte';
import { detalleDeVenta } from './detalleDeVenta';
import { sumar } from './lineas';
import {
  montosRetenidos,
  sumasDeCompra,
  sumasDeExportacion,
  sumasDeLiquidados,
  sumasNetas,
  valorDonado,
} from './sumas';

/** What a document comes to, for showing it before it exists. Dollars. */
export interface Totales {
  subtotal: number;
  iva: number;
  /** What the buyer keeps back of the VAT; of a retention, all that was withheld. */
  iva_retenido: number;
  rete_renta: number;
  tributos_total: number;
  tributos_breakdown: TributoDeLinea[];
  total: number;
}

/**
 * Also the whole answer for a document type that esTipoDte does not accept. Its empty
 * tributos_breakdown is one array shared by the results that bring no list of their own, so nobody
 * may push to it.
 */
export const SIN_TOTALES: Totales = {
  subtotal: 0,
  iva: 0,
  iva_retenido: 0,
  rete_renta: 0,
  tributos_total: 0,
  tributos_breakdown: [],
  total: 0,
};

/** A product's tax that cannot be computed stops the document, not the sums on the screen. */
function sinEstorbo<S>(sumar: (solicitud: DTERequest) => S, solicitud: DTERequest): S {
  try {
    return sumar(solicitud);
  } catch {
    // Each line loses its specific taxes, not just the one that failed. The items are copied, so
    // the caller's request keeps them.
    const items = solicitud.items.map((item) => ({ ...item, tributos_especificos: null }));
    return sumar({ ...solicitud, items });
  }
}

const losEspecificos = (tributos: readonly TributoDelResumen[]): Partial<Totales> => ({
  tributos_total: sumar(tributos.map(({ valor }) => valor)),
  tributos_breakdown: tributos.map(({ codigo, descripcion, valor }) => ({
    codigo,
    descripcion,
    monto: valor,
  })),
});

/**
 * VAT comes from totalIva or, where the summary has none, from the tax with code 20. That code is
 * then left out of the specific taxes, or the VAT would show up twice: with 20 at 2.73 and another
 * code at 1.00, iva is 2.73 and tributos_total 1.00.
 */
function deVenta(solicitud: DTERequest): Partial<Totales> {
  const { resumen } = sinEstorbo(detalleDeVenta, solicitud);
  const { subTotalVentas, tributos, ivaRete, totalPagar, totalIva } = resumen;
  return {
    subtotal: subTotalVentas,
    iva: totalIva ?? tributos?.find(({ codigo }) => codigo === '20')?.valor ?? 0,
    iva_retenido: ivaRete,
    ...losEspecificos((tributos ?? []).filter(({ codigo }) => codigo !== '20')),
    total: totalPagar,
  };
}

/**
 * clientIsGC decides whether 1% of the net sales is withheld. On 100.00 taxable, with 13.00 of
 * VAT, 1.00 is kept back and the total is 112.00.
 */
function neto(solicitud: DTERequest): Partial<Totales> {
  const { subTotalVentas, iva, ivaRete, especificos, totalPagar } = sinEstorbo(
    ({ items, clientIsGC }) => sumasNetas(items, clientIsGC),
    solicitud,
  );
  return {
    subtotal: subTotalVentas,
    iva,
    iva_retenido: ivaRete,
    ...losEspecificos(especificos),
    total: totalPagar,
  };
}

/**
 * Being a Record over TipoDte, it won't compile while a type has no entry. Type 04 switches
 * clientIsGC off before it shares the sums of the notes, so nothing is withheld on it.
 */
const POR_TIPO: Record<TipoDte, (solicitud: DTERequest) => Partial<Totales>> = {
  '01': deVenta,
  '03': deVenta,
  '04': (solicitud) => neto({ ...solicitud, clientIsGC: false }),
  '05': neto,
  '06': neto,
  '07': ({ retentionItems }) => {
    const montos = (retentionItems ?? []).map(montosRetenidos);
    const retenido = sumar(montos.map((monto) => monto.retenido));
    return {
      subtotal: sumar(montos.map(({ base }) => base)),
      iva_retenido: retenido,
      total: retenido,
    };
  },
  '08': ({ lcItems }) => {
    const { subTotalVentas, iva, especificos, total } = sumasDeLiquidados(lcItems ?? []);
    return { subtotal: subTotalVentas, iva, ...losEspecificos(especificos), total };
  },
  '09': ({ dclSummary }) => ({
    subtotal: Number(dclSummary?.valorOperaciones) || 0,
    iva: Number(dclSummary?.iva) || 0,
    total: Number(dclSummary?.liquidoApagar) || 0,
  }),
  '11': (solicitud) => {
    // Freight and insurance are in the total but not in the subtotal, so the two may differ
    // although there is no tax.
    const { totalGravada, total } = sumasDeExportacion(solicitud);
    return { subtotal: totalGravada, total };
  },
  '14': ({ items, enableRetencionRenta, rentaRate }) => {
    // A rate of 0 or null becomes undefined, so that the default of 0.1 in sumasDeCompra applies:
    // 200.00 with retention on gives 20.00 withheld and 180.00 to pay.
    const { totalCompra, reteRenta, totalPagar } = sumasDeCompra(
      items,
      enableRetencionRenta,
      rentaRate || undefined,
    );
    return { subtotal: totalCompra, rete_renta: reteRenta, total: totalPagar };
  },
  '15': ({ items }) => {
    const total = sumar(items.map((item) => valorDonado(item).valor));
    return { subtotal: total, total };
  },
};

/**
 * What the document of a request will say it comes to: the builders' own sums, so that what is shown,
 * what is issued and what is charged are one figure. Light, and never throws.
 */
export const totalesDe = (solicitud: DTERequest): Totales => ({
  ...SIN_TOTALES,
  ...(esTipoDte(solicitud.documentType) && POR_TIPO[solicitud.documentType](solicitud)),
});

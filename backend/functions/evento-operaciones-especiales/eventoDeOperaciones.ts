/*
 * Builds the JSON of a type 17 event out of items that leerItems has already checked. It reads and
 * sends nothing: the code and the moment come from the caller. The totals are added up from the
 * items, the tax is worked out from the taxed total, and both go into the summary.
 */
import { ivaSobre, sumar, tributoIva } from '@/emission/builders/lineas';
import type { Declaracion } from '@/lib/caja/declaracion';
import type { Ambiente } from '@/lib/fiscal/ambientes';
import { numeroALetras } from '@/lib/utils/dinero/numeroALetras';
import { relojSV } from '@/lib/utils/fechas/diaSV';
import { limitesDelMes } from '@/lib/utils/fechas/mes';

/** Tells the authority of sales whose receipts were no electronic documents. */
export function eventoDeOperaciones(
  { periodo, items }: Declaracion,
  { nit, nombre, ambiente }: { nit: string; nombre: string; ambiente: Ambiente },
  codigoGeneracion: string,
  ahora: Date,
) {
  // Date and time are cut out of the ISO text, characters 0 to 9 and 11 to 18, so relojSV has to
  // return a date whose UTC fields already show the local time.
  const reloj = relojSV(ahora)!.toISOString();
  const totalNoSuj = sumar(items.map((item) => item.ventaNoSuj));
  const totalExenta = sumar(items.map((item) => item.ventaExenta));
  const totalGravada = sumar(items.map((item) => item.ventaGravada));
  const subTotal = sumar([totalNoSuj, totalExenta, totalGravada]);
  // The amounts of the items are net. The tax is worked out once on their sum rather than line by
  // line, and is added on top of the subtotal.
  const iva = ivaSobre(totalGravada);
  const total = sumar([subTotal, iva]);
  return {
    identificacion: {
      version: 1,
      ambiente,
      tipoModelo: 1,
      tipoOperacion: 1,
      tipoEvento: '17',
      codigoGeneracion,
      // The authority reads the declared month from it.
      fecEmi: periodo ? limitesDelMes(periodo).ultimo : reloj.slice(0, 10),
      horEmi: reloj.slice(11, 19),
      tipoMoneda: 'USD',
    },
    emisor: { nit, nombre },
    cuerpoDocumento: items.map((item, i) => {
      // The unit price is worked out again and the item's own precioUni is ignored: 100.00 over 3
      // receipts gives 33.33333333. The division relies on leerItem having refused a cantidad
      // below 1.
      const { cantidad, docDel, docAl, ventaNoSuj, ventaExenta, ventaGravada } = item;
      return {
        numItem: i + 1,
        codigoGeneracionRef: item.codigoGeneracionRef ?? null,
        tipoDocumento: item.tipoDocumento,
        numDocumento: null,
        // Only a single receipt has a date; a range has none.
        fechaEmision: docDel ? null : item.fechaEmision,
        cantidad,
        descripcion: item.descripcion,
        docDel,
        docAl,
        precioUni: Number(((ventaNoSuj + ventaExenta + ventaGravada) / cantidad).toFixed(8)),
        ventaNoSuj,
        ventaExenta,
        ventaGravada,
        tributos: ventaGravada > 0 ? ['20'] : null,
      };
    }),
    resumen: {
      totalNoSuj,
      totalExenta,
      totalGravada,
      subTotal,
      tributos: totalGravada > 0 ? [tributoIva(iva)] : null,
      total,
      totalLetras: numeroALetras(total),
    },
    apendice: null,
  };
}

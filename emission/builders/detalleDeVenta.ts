/*
 * Produces the lines and the summary of a sale together, so that the summary is totalled from the
 * very lines the document lists, the tip included.
 */
import { isGranContribuyente } from '@/lib/fiscal/catalogos/grandesContribuyentes';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { laPropinaViajaEnElDocumento, lineaDePropina } from '@/lib/fiscal/precios/propina';
import { buildCuerpoDocumento } from './buildCuerpoDocumento';
import { buildResumen } from './buildResumen';

/** What a Factura or a Crédito fiscal lists, and what that comes to. */
export function detalleDeVenta(solicitud: DTERequest) {
  const { documentType: tipoDte, items, ambiente } = solicitud;
  const lineas = buildCuerpoDocumento(items, tipoDte);
  const propina = laPropinaViajaEnElDocumento(ambiente || '00')
    ? lineaDePropina(lineas.length + 1, solicitud.propinaCentavos, tipoDte)
    : null;
  // The tip must stay last, because buildResumen pairs items with lines by position.
  const cuerpoDocumento = [...lineas, ...(propina ? [propina] : [])];
  const resumen = buildResumen(
    items,
    cuerpoDocumento,
    solicitud.paymentCondition,
    tipoDte,
    solicitud.paymentMethod,
    isGranContribuyente(solicitud.clientNit),
    solicitud.observaciones,
    solicitud.paymentReference,
    solicitud.pagos,
  );
  return { cuerpoDocumento, resumen };
}

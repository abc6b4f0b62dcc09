import { SERVICIOS } from '@/emission/builders/sumas';
import type { Empresa } from '@/lib/api/filas';
import { CONDICIONES_DE_PAGO } from '@/lib/fiscal/catalogos/condicionesDePago';
import { TIPO_DOC_NIT, TIPOS_DOCUMENTO } from '@/lib/fiscal/catalogos/documentosDeIdentidad';
import { laPropinaViajaEnElDocumento } from '@/lib/fiscal/precios/propina';
import { aCentavos } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { nitConGuiones } from '@/lib/utils/texto/mascaras';
import { type CuentasDeLaVenta, conExtras } from '@/lib/ventas/sumaDeEtiquetas';
import type { Borrador } from '@/stores/factura/borrador';
import { comoSePago } from '@/stores/factura/loPagado';

/** What is labelled and said of a draft before it is sent; what is empty is not said. */
export type Dato = readonly [etiqueta: string, valor: string];

type Posible = readonly [etiqueta: string, valor: string | null | undefined | false];

export const dichos = (datos: readonly Posible[]): Dato[] =>
  datos.filter((dato): dato is Dato => !!dato[1]);

const documentoDe = (tipo: string): string =>
  TIPOS_DOCUMENTO[tipo as keyof typeof TIPOS_DOCUMENTO]?.label ?? 'Otro';

export function datosDelReceptor(b: Borrador): Dato[] {
  // One field holds the number of every document but the DUI.
  const tipo = b.client_dui ? TIPO_DOC_NIT : b.client_tipo_documento;
  return dichos([
    [`${documentoDe(tipo)}:`, tipo === TIPO_DOC_NIT ? nitConGuiones(b.client_nit) : b.client_nit],
    ['DUI:', nitConGuiones(b.client_dui)],
    ['NRC:', b.client_nrc],
    ['Teléfono:', b.client_phone],
    ['Email:', b.client_email],
    ['Dirección:', b.client_direccion],
  ]);
}

const TIPOS_DE_EXPORTACION: Readonly<Record<number, string>> = { 2: 'Servicios', 3: 'Ambos' };

export function datosDeExportacion(b: Borrador): Dato[] {
  // What was typed for goods stays in the draft, and out of a document about services.
  const viaja = b.tipo_item_expor !== SERVICIOS;
  return dichos([
    ['País destino:', b.client_nombre_pais],
    ['Tipo exportación:', TIPOS_DE_EXPORTACION[b.tipo_item_expor] ?? 'Bienes'],
    ['Documento:', documentoDe(b.client_tipo_documento)],
    ['INCOTERMS:', viaja && b.desc_incoterms],
    ['Flete:', viaja && b.flete > 0 && formatCurrency(b.flete)],
    ['Seguro:', viaja && b.seguro > 0 && formatCurrency(b.seguro)],
  ]);
}

/** The draft's totals beside what its lines come to at their typed prices. */
export function cuentasPorRevisar(b: Borrador, ambiente: unknown): CuentasDeLaVenta {
  return conExtras(
    {
      subtotal: aCentavos(b.subtotal),
      iva: aCentavos(b.iva),
      total: aCentavos(b.total),
      propina: laPropinaViajaEnElDocumento(ambiente ?? '00') ? b.propina_centavos : 0,
      etiquetas: b.items.reduce((suma, { total }) => suma + aCentavos(total), 0),
    },
    aCentavos(b.iva_retenido),
  );
}

/** Only what will be in the document: a withholding that comes to nothing is not made. */
export function detallesPorRevisar(b: Borrador, pdf: Empresa['pdf_config'] = null): Dato[] {
  const seMuestra = (clave: string) => pdf?.[clave] !== false;
  const tasa = Math.round((b.renta_rate || 0.1) * 100);
  return dichos([
    [
      'Condición:',
      seMuestra('showCondicionOperacion') && (CONDICIONES_DE_PAGO[b.payment_condition] ?? 'Otro'),
    ],
    ['Método de Pago:', seMuestra('showMetodoPago') && comoSePago(b)],
    ['Por cuenta de:', b.venta_tercero?.nombre],
    ['IVA Retenido 1%:', b.document_type !== '07' && b.iva_retenido > 0 && 'Aplicado'],
    [`Retención de Renta ${tasa}%:`, b.rete_renta > 0 && 'Aplicado'],
    ['Observaciones:', seMuestra('showObservaciones') && b.observaciones],
  ]);
}

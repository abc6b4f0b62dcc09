/*
 * Builds the JSON of document 14, a purchase that the buyer issues. The issuer section is made
 * first, then the seller, then lines and summary, so a fault in the company's own address is
 * reported before one in the seller's data. Lines and summary are worked out separately from the
 * same items and have to agree to the cent. The switch `enableRetencionRenta` reaches both: it
 * marks the lines as services and takes the income tax off the payment.
 */
import {
  limpiarDocumento,
  TIPO_DOC_DUI,
  TIPO_DOC_NIT,
} from '@/lib/fiscal/catalogos/documentosDeIdentidad';
import type { IdentidadDeEmpresa } from '@/lib/fiscal/documentos/documento';
import type { DTERequest, DTERequestItem } from '@/lib/fiscal/documentos/solicitud';
import { numeroALetras } from '@/lib/utils/dinero/numeroALetras';
import { sinGuiones } from '@/lib/utils/texto/sinGuiones';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { direccionDelCliente, exigirDireccion } from './direccion';
import { buildEmisorSection } from './emisor';
import { identificacionDe } from './identificacion';
import { lineaConDescuento } from './lineas';
import { pagoUnico } from './pagos';
import { sumasDeCompra } from './sumas';

const BIEN = 1;
const SERVICIO = 2;

/**
 * People type a DUI where a NIT is asked for and the other way round, so the length tells them
 * apart. A passport or another document is written as what it is.
 */
function identidadDelExcluido({ clientTipoDocumento, clientDui, clientNit }: DTERequest) {
  const tipoDocumento = clientTipoDocumento || TIPO_DOC_NIT;
  const deHacienda = tipoDocumento === TIPO_DOC_NIT || tipoDocumento === TIPO_DOC_DUI;
  // Another kind of document is left alone only when `clientNit` holds its number. If that field
  // is blank, the lengths are examined here as well.
  if (deHacienda || !textoONull(clientNit)) {
    const numeros = [sinGuiones(clientDui), sinGuiones(clientNit)];
    // The nine-digit number is looked for before the 14-digit one is refused, so an old NIT beside
    // a valid DUI does no harm. `clientDui` comes first in the list and wins if both have nine
    // digits.
    const dui = numeros.find((numero) => numero.length === 9);
    if (dui)
      return { tipoDocumento: TIPO_DOC_DUI, numDocumento: limpiarDocumento(TIPO_DOC_DUI, dui) };
    if (numeros.some((numero) => numero.length === 14))
      throw new Error(
        'Para la Factura de Sujeto Excluido, Hacienda ya no acepta el NIT de 14 dígitos de personas naturales. Ingresa el DUI (9 dígitos) del sujeto excluido.',
      );
  }
  // Numbers of neither length keep the declared type, so '061428039-0' without a type leaves as a
  // NIT, '0614280390'.
  return { tipoDocumento, numDocumento: limpiarDocumento(tipoDocumento, clientNit || clientDui) };
}

/**
 * A text that is too short becomes null here; no default is put in its place.
 */
const siTiene = (minimo: number, texto: string | null | undefined): string | null =>
  texto && texto.length >= minimo ? texto : null;

/**
 * The identity is spread first and so evaluated first: a refused NIT is reported before an
 * incomplete address.
 */
export const buildSujetoExcluido = (solicitud: DTERequest) => ({
  ...identidadDelExcluido(solicitud),
  nombre: solicitud.clientName ?? '',
  codActividad: siTiene(2, solicitud.clientCodActividad),
  descActividad: siTiene(1, solicitud.clientDescActividad),
  direccion: exigirDireccion(
    direccionDelCliente(solicitud),
    'del sujeto excluido',
    'La Factura de Sujeto Excluido',
  ),
  telefono: textoONull(solicitud.clientPhone),
  correo: textoONull(solicitud.clientEmail),
});

/**
 * `sonServicios` holds for the whole document; goods and services are not mixed line by line.
 */
export const buildCuerpoDocumentoFSE = (items: DTERequestItem[], sonServicios = false) =>
  items.map((item, i) => {
    // `venta` is net of the discount: 3 × 10 with ten percent off gives a `montoDescu` of 3 and a
    // `compra` of 27.
    const { precioUni, montoDescu, venta } = lineaConDescuento(item);
    return {
      numItem: i + 1,
      tipoItem: sonServicios ? SERVICIO : BIEN,
      cantidad: item.quantity,
      codigo: null,
      uniMedida: 59,
      descripcion: item.description,
      precioUni,
      montoDescu,
      compra: venta,
    };
  });

export function buildResumenFSE(
  items: DTERequestItem[],
  condicionOperacion: number,
  formaDePago = '01',
  retieneRenta?: boolean,
  tasa?: number,
) {
  const { descuentos, totalCompra, reteRenta, totalPagar } = sumasDeCompra(
    items,
    retieneRenta,
    tasa,
  );
  // `subTotal` repeats `totalCompra`, since the withholding lowers only what is paid: 100 with 10
  // withheld leaves 90. The words and the payment both use the 90.
  return {
    totalCompra,
    // A discount on the whole; the lines are already net of their own.
    descu: 0,
    totalDescu: descuentos,
    subTotal: totalCompra,
    reteRenta,
    totalPagar,
    totalLetras: numeroALetras(totalPagar),
    condicionOperacion,
    pagos: [pagoUnico(formaDePago, totalPagar, condicionOperacion)],
    observaciones: null,
  };
}

/** A purchase from somebody who is not registered for VAT: the business issues it and pays. */
export function buildDTEJsonFSE(
  solicitud: DTERequest,
  empresa: IdentidadDeEmpresa,
  codigoGeneracion: string,
  numeroControl: string,
  ahora = new Date(),
) {
  const { items, paymentCondition, paymentMethod, enableRetencionRenta, rentaRate } = solicitud;
  // `nombreComercial` is taken out and not written back, so this document does not carry it.
  const { nombreComercial, telefono, correo, codEstable, codPuntoVenta, ...emisor } =
    buildEmisorSection(empresa);
  // A `rentaRate` of 0 or null is passed as undefined, which leaves the default rate in force; a
  // plain 0 would not. `observaciones` must follow the spread to replace the null that
  // `buildResumenFSE` sets.
  return {
    identificacion: identificacionDe('14', solicitud, codigoGeneracion, numeroControl, ahora),
    emisor: { ...emisor, telefono, codEstable, codPuntoVenta, correo },
    receptor: buildSujetoExcluido(solicitud),
    cuerpoDocumento: buildCuerpoDocumentoFSE(items, enableRetencionRenta),
    resumen: {
      ...buildResumenFSE(
        items,
        paymentCondition,
        paymentMethod,
        enableRetencionRenta,
        rentaRate || undefined,
      ),
      observaciones: textoONull(solicitud.observaciones),
    },
    apendice: null,
  };
}

/*
 * Builds the JSON of a credit or debit note from a request and the issuing company. Both kinds
 * share one path: the recipient is checked first, then the related document, the summary and the
 * lines are worked out, and the parts are put together at the end. Prices are net, so VAT is added
 * on top by the helpers for net sums. The summary is computed before the lines are finished,
 * because its withholding decides whether the lines state one.
 */
import { TIPO_DOC_NIT } from '@/lib/fiscal/catalogos/documentosDeIdentidad';
import type { IdentidadDeEmpresa } from '@/lib/fiscal/documentos/documento';
import type { DTERequest, DTERequestItem } from '@/lib/fiscal/documentos/solicitud';
import { numeroALetras } from '@/lib/utils/dinero/numeroALetras';
import { sinGuiones } from '@/lib/utils/texto/sinGuiones';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { direccionDelCliente, exigirDireccion } from './direccion';
import { buildDocumentoRelacionado } from './documentoRelacionado';
import { buildEmisorSection } from './emisor';
import { identificacionDe } from './identificacion';
import { aOchoDecimales, tributosDelResumen } from './lineas';
import { buildVentaTercero } from './receptor';
import { lineaNeta, sumasNetas } from './sumas';
import { conTributosAparte } from './tributosAparte';

const NOTA_DE_DEBITO = '06';

/** The summary of a credit note. */
export function buildResumenNC(
  items: DTERequestItem[],
  condicionOperacion: number,
  retieneIva = false,
) {
  // All amounts come from this one call, so the summary's figures share the same rounding. With
  // retieneIva, a taxed 18 gives ivaRete 0.18 and totalPagar 20.16 against an operation of 20.34.
  const sumas = sumasNetas(items, retieneIva);
  const { totalExenta, totalGravada, subTotalVentas, montoTotalOperacion, ivaRete } = sumas;
  return {
    totalNoSuj: 0,
    totalExenta,
    totalGravada,
    subTotalVentas,
    totalDescu: sumas.descuentos,
    tributos: tributosDelResumen(totalGravada > 0, sumas.iva, sumas.especificos),
    montoTotalOperacion,
    ivaPerci: 0,
    totalIva: 0,
    ivaRete,
    totalNoGravado: 0,
    totalPagar: sumas.totalPagar,
    totalLetras: numeroALetras(sumas.totalPagar),
    condicionOperacion,
    observaciones: null,
    codigoRetencionMH: null,
  };
}

/**
 * A debit note's summary is the credit note's plus this one key, which stays in the object even
 * when null.
 */
export const buildResumenND = (
  items: DTERequestItem[],
  condicionOperacion: number,
  retieneIva = false,
  numPagoElectronico: string | null = null,
) => ({ ...buildResumenNC(items, condicionOperacion, retieneIva), numPagoElectronico });

/**
 * Throws when the client's address lacks any of its three codes, since a note can't go out without
 * one.
 */
function receptorDeNota(solicitud: DTERequest) {
  return {
    tipoDocumento: TIPO_DOC_NIT,
    numDocumento: sinGuiones(solicitud.clientNit),
    nrc: sinGuiones(solicitud.clientNrc),
    nombre: solicitud.clientName ?? '',
    codActividad: solicitud.clientCodActividad ?? '',
    descActividad: solicitud.clientDescActividad ?? '',
    nombreComercial: null,
    direccion: exigirDireccion(
      direccionDelCliente(solicitud),
      'del cliente',
      'La Nota de Crédito/Débito',
    ),
    telefono: textoONull(solicitud.clientPhone),
    correo: textoONull(solicitud.clientEmail),
  };
}

/** A credit or a debit note, which the request's type tells apart. */
export function buildDTEJsonNCND(
  solicitud: DTERequest,
  empresa: IdentidadDeEmpresa,
  codigoGeneracion: string,
  numeroControl: string,
  ahora = new Date(),
) {
  const { documentType: tipoDte, items, paymentCondition, clientIsGC } = solicitud;
  // Runs before the other sections so that a missing address is the first thing the user hears of.
  const receptor = receptorDeNota(solicitud);
  // The two codes are taken out here so that the rest spread leaves them off the note's emisor.
  const { codEstable, codPuntoVenta, ...emisor } = buildEmisorSection(empresa);
  const documentoRelacionado = buildDocumentoRelacionado(solicitud.documentosRelacionados);
  // Anything other than '06' gets the credit note's summary. The call below passes no
  // numPagoElectronico, so a debit note states null.
  const resumir = tipoDte === NOTA_DE_DEBITO ? buildResumenND : buildResumenNC;
  const resumen = resumir(items, paymentCondition, clientIsGC);
  const lineas = items.map((item, i) => {
    const { linea, especificos } = lineaNeta(item);
    // '20' goes only with a taxed amount above zero: an exempt line, or one discounted whole,
    // doesn't name it. An empty list becomes null further down.
    const tributos = [
      ...(linea.ventaGravada > 0 ? ['20'] : []),
      ...especificos.map(({ codigo }) => codigo),
    ];
    return {
      numItem: i + 1,
      tipoItem: 1,
      numeroDocumento: documentoRelacionado[0]?.numeroDocumento ?? null,
      codigo: null,
      codTributo: null,
      descripcion: item.description,
      ...linea,
      tributos: tributos.length > 0 ? tributos : null,
      noGravado: 0,
      ivaPerci: 0,
      totalIva: 0,
    };
  });

  // The lines state a withholding only if the summary does; a line of 18 then carries 0.18. The
  // request's observaciones replace the null that the summary builder put there.
  return {
    identificacion: identificacionDe(tipoDte, solicitud, codigoGeneracion, numeroControl, ahora),
    documentoRelacionado,
    emisor,
    receptor,
    // On whose account the document was sold, its notes are too.
    ventaTercero: buildVentaTercero(solicitud.documentosRelacionados?.[0]?.ventaTercero),
    cuerpoDocumento: conTributosAparte(lineas, items).map((linea) => ({
      ...linea,
      // Unrounded, so that the lines add up to what the summary states.
      ivaRete:
        resumen.ivaRete > 0 ? aOchoDecimales((linea.ventaExenta + linea.ventaGravada) / 100) : 0,
    })),
    resumen: {
      ...resumen,
      observaciones: textoONull(solicitud.observaciones),
    },
    apendice: null,
  };
}

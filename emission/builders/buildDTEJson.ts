/*
 * Assembles the whole document for a sale, Factura or Crédito fiscal, out of sections that other
 * builders write. Lines and summary come together from `detalleDeVenta`, and the summary's total
 * then helps decide how a Factura treats its buyer, so the detail has to be built first. Nothing
 * is stored or sent here; a request that cannot be written ends in a thrown error.
 */
import type { IdentidadDeEmpresa } from '@/lib/fiscal/documentos/documento';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { round2 } from '@/lib/utils/dinero/round2';
import { sinGuiones } from '@/lib/utils/texto/sinGuiones';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { CREDITO_FISCAL } from './buildCuerpoDocumento';
import { detalleDeVenta } from './detalleDeVenta';
import { direccionDelCliente, exigirDireccion } from './direccion';
import { buildEmisorSection, nombreComercialDe } from './emisor';
import { identificacionDe } from './identificacion';
import { sumar } from './lineas';
import { buildVentaTercero } from './receptor';
import { receptorDeFactura } from './receptorDeFactura';

/**
 * The buyer is always written out here, whatever the amount. `exigirDireccion` throws when the
 * address is incomplete, so no document comes out with a partial one.
 */
function receptorDeCreditoFiscal(solicitud: DTERequest) {
  // Used twice, as the legal name and as the source of the trade name.
  const nombre = solicitud.clientName ?? null;
  return {
    nit: sinGuiones(solicitud.clientNit),
    nrc: sinGuiones(solicitud.clientNrc),
    nombre,
    codActividad: solicitud.clientCodActividad || null,
    descActividad: solicitud.clientDescActividad || null,
    nombreComercial: nombreComercialDe(nombre),
    direccion: exigirDireccion(direccionDelCliente(solicitud), 'del cliente', 'El Crédito Fiscal'),
    telefono: solicitud.clientPhone || null,
    correo: textoONull(solicitud.clientEmail),
  };
}

/** A Factura or a Crédito fiscal. */
export function buildDTEJson(
  solicitud: DTERequest,
  empresa: IdentidadDeEmpresa,
  codigoGeneracion: string,
  numeroControl: string,
  ahora = new Date(),
) {
  const { documentType: tipoDte, items } = solicitud;
  const identificacion = identificacionDe(
    tipoDte,
    solicitud,
    codigoGeneracion,
    numeroControl,
    ahora,
  );
  const emisor = buildEmisorSection(empresa);
  // Worked out before the detail, so a missing address is reported ahead of any trouble with the
  // articles. Null means a Factura, whose buyer is settled below once the total is known.
  const inscrito = tipoDte === CREDITO_FISCAL ? receptorDeCreditoFiscal(solicitud) : null;

  const { cuerpoDocumento, resumen } = detalleDeVenta(solicitud);
  // Discounts are left out on purpose: 210 less ten percent is only 189 to pay, but the buyer must
  // still be named. Each line is rounded before it is added.
  const sinDescuentos = sumar(items.map(({ quantity, unitPrice }) => round2(quantity * unitPrice)));

  return {
    identificacion,
    documentoRelacionado: null,
    emisor,
    receptor: inscrito ?? receptorDeFactura(solicitud, sinDescuentos, resumen.totalPagar),
    otrosDocumentos: null,
    ventaTercero: buildVentaTercero(solicitud.ventaTercero),
    cuerpoDocumento,
    resumen,
    apendice: null,
  };
}

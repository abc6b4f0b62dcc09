/*
 * Builds the JSON of document 11, an export. The class of export is settled first, because it
 * decides whether customs data, freight and Incoterms appear at all. The lines are made from the
 * items one by one, while the totals come from `sumasDeExportacion`, which reads the request
 * itself. A buyer with gaps in his data is completed with defaults or nulls and does not stop the
 * document.
 */
import {
  TIPO_DOC_DUI,
  TIPO_DOC_NIT,
  TIPO_DOC_OTRO,
} from '@/lib/fiscal/catalogos/documentosDeIdentidad';
import { normalizarRegimen } from '@/lib/fiscal/catalogos/regimenesDeExportacion';
import type { IdentidadDeEmpresa } from '@/lib/fiscal/documentos/documento';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { numeroALetras } from '@/lib/utils/dinero/numeroALetras';
import { alMenos } from './alMenos';
import { buildEmisorSection } from './emisor';
import { identificacionDe } from './identificacion';
import { lineaConDescuento } from './lineas';
import { pagoUnico } from './pagos';
import { buildVentaTercero, normalizeNumDocumento } from './receptor';
import { claseDeExportacion, SERVICIOS, sumasDeExportacion } from './sumas';

/** The authority wants to reach the buyer of a sale this large. */
const MONTO_QUE_PIDE_CORREO = 10_000;

/** A buyer abroad has no Salvadoran identity, territory or tax registration. */
function compradorExtranjero(solicitud: DTERequest) {
  const { clientNit, clientDui } = solicitud;
  const tipoDocumento = solicitud.clientTipoDocumento || TIPO_DOC_OTRO;
  // The field that matches the declared type is read first: `clientDui` for a DUI, `clientNit` for
  // everything else.
  const [propio, otro] =
    tipoDocumento === TIPO_DOC_DUI ? [clientDui, clientNit] : [clientNit, clientDui];
  // A NIT is a NIT; any other number may have been typed in either field.
  const numero = propio || (tipoDocumento === TIPO_DOC_NIT ? null : otro);
  // Both are trimmed before they are measured, so spaces cannot make up the minimum length. One
  // that still falls short is written as null.
  const telefono = solicitud.clientPhone?.trim() ?? '';
  const correo = solicitud.clientEmail?.trim() ?? '';
  // Texts are cut to a maximum length so that a long one does not stop the export. The document
  // number is normalised before the cut: 'AB ' and 25 ones lose the space and then keep 20
  // characters. If nothing is left, 'N/A' stands in.
  return {
    nombre: (solicitud.clientName || 'Cliente extranjero').slice(0, 250),
    tipoDocumento,
    numDocumento: (normalizeNumDocumento(tipoDocumento, numero) || 'N/A').slice(0, 20),
    descActividad: alMenos(
      5,
      solicitud.clientDescActividad,
      'Exportacion de bienes/servicios',
    ).slice(0, 150),
    nombreComercial: null,
    codPais: alMenos(1, solicitud.clientCodPais, 'US'),
    nombrePais: alMenos(3, solicitud.clientNombrePais, 'ESTADOS UNIDOS').slice(0, 50),
    complemento: alMenos(1, solicitud.clientDireccion, 'International Address').slice(0, 200),
    tipoPersona: solicitud.clientTipoPersona || 1,
    telefono: telefono.length >= 8 ? telefono.slice(0, 30) : null,
    correo: correo.length >= 6 && correo.includes('@') ? correo.slice(0, 100) : null,
  };
}

export function buildDTEJsonFEX(
  solicitud: DTERequest,
  empresa: IdentidadDeEmpresa,
  codigoGeneracion: string,
  numeroControl: string,
  ahora = new Date(),
) {
  const tipoItemExpor = claseDeExportacion(solicitud.tipoItemExpor);
  const esServicio = tipoItemExpor === SERVICIOS;
  // Applied after the defaults, so a service gets null even where the request says nothing and
  // '03' would be filled in. It also clears customs data left in the request from an earlier
  // choice.
  const deAduana = <T>(valor: T): T | null => (esServicio ? null : valor);
  // Computed for services as well, where `deAduana` discards the result.
  const { tipoRegimen, regimen } = normalizarRegimen(solicitud.tipoRegimen, solicitud.regimen);
  const emisor = buildEmisorSection(empresa);
  const receptor = compradorExtranjero(solicitud);

  const cuerpoDocumento = solicitud.items.map((item, i) => {
    const { precioUni, montoDescu, venta } = lineaConDescuento(item);
    // `uniMedida` is held between 1 and 99. Missing, zero or unreadable gives 59, 120 gives 99 and
    // -5 gives 1. `ventaGravada` is already net of the line's discount.
    return {
      numItem: i + 1,
      tipoItem: esServicio ? 2 : 1,
      numeroDocumento: null,
      cantidad: item.quantity,
      codigo: item.code || null,
      codTributo: null,
      uniMedida: Math.min(Math.max(Number(item.uniMedida) || 59, 1), 99),
      descripcion: item.description,
      precioUni,
      montoDescu,
      ventaGravada: venta,
      tributos: ['C3'],
      noGravado: 0,
    };
  });

  // For goods of 1000 with freight of 25 and insurance of 10 the total is 1035. For services both
  // extras come back as 0.
  const { totalGravada, descuentos, seguro, flete, total } = sumasDeExportacion(solicitud);
  // This warns and goes on. A mail that was present but malformed is already null by now, so it
  // triggers the warning too.
  if (total >= MONTO_QUE_PIDE_CORREO && !receptor.correo)
    console.warn('[FEX] montoTotalOperacion >= $10,000 — receptor.correo is required by MH');

  // One `total` feeds the operation amount, the amount to pay, the words and the single payment,
  // so they cannot drift apart. Freight has three outcomes: 0 for services, the amount when
  // positive, and null for goods shipped without it.
  return {
    identificacion: identificacionDe('11', solicitud, codigoGeneracion, numeroControl, ahora),
    documentoRelacionado: solicitud.documentoRelacionado ?? null,
    emisor: {
      ...emisor,
      tipoItemExpor,
      recintoFiscal: deAduana(solicitud.recintoFiscal || '03'),
      tipoRegimen: deAduana(tipoRegimen),
      regimen: deAduana(regimen),
    },
    receptor,
    otrosDocumentos: null,
    ventaTercero: buildVentaTercero(solicitud.ventaTercero),
    compraTercero: solicitud.compraTercero ?? null,
    cuerpoDocumento,
    resumen: {
      totalGravada,
      // These two state a discount on the whole; the lines are already net of their own.
      descuGravada: 0,
      porcentajeDescuento: 0,
      totalDescu: descuentos,
      seguro,
      // Freight may be left out, insurance may not.
      flete: esServicio || flete > 0 ? flete : null,
      tributos: [
        {
          codigo: 'C3',
          descripcion: 'Impuesto al Valor Agregado (exportaciones) 0%',
          valor: 0,
        },
      ],
      montoTotalOperacion: total,
      totalNoGravado: 0,
      totalNoOnerosas: 0,
      totalPagar: total,
      totalLetras: numeroALetras(total),
      saldoFavor: 0,
      condicionOperacion: solicitud.paymentCondition,
      pagos: [pagoUnico(solicitud.paymentMethod, total, solicitud.paymentCondition)],
      codIncoterms: deAduana(solicitud.codIncoterms ?? null),
      descIncoterms: deAduana(solicitud.descIncoterms ?? null),
      numPagoElectronico: null,
      observaciones: solicitud.observaciones || null,
    },
    apendice: null,
  };
}

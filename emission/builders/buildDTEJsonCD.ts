/*
 * Builds the receipt for a donation, in which the company is the one that received. Each gift is
 * valued by `valorDonado` and turned into a line, and the lines' values add up to the total and to
 * its single payment. The donor's identity and the company's resolution are read first, as both
 * are also listed among the associated documents. An absent resolution, an incomplete company
 * address or a depreciation above the value stops the build with an error for the user.
 */
import { TIPO_DOC_NIT } from '@/lib/fiscal/catalogos/documentosDeIdentidad';
import type { IdentidadDeEmpresa } from '@/lib/fiscal/documentos/documento';
import type { DTERequest, DTERequestItem } from '@/lib/fiscal/documentos/solicitud';
import { resolucionDeDonatario } from '@/lib/fiscal/emisor/capacidades';
import { numeroALetras } from '@/lib/utils/dinero/numeroALetras';
import { sinGuiones } from '@/lib/utils/texto/sinGuiones';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { buildDireccion, direccionDelCliente } from './direccion';
import { nombreComercialDe } from './emisor';
import { identificacionDe } from './identificacion';
import { sumar } from './lineas';
import { identidadDelReceptor } from './receptor';
import { DONACION, valorDonado } from './sumas';

/** Stands for whatever code the place or its till has. */
const LUGAR = '0001';

/**
 * Missing company details fall back to general ones: an activity code under two characters becomes
 * 10005, and a blank description becomes "Otras Actividades". The address has no fallback:
 * `buildDireccion` throws, naming this document. The place and its till only show whether they
 * have a code, never the code itself.
 */
const donatario = (empresa: IdentidadDeEmpresa) => ({
  tipoDocumento: TIPO_DOC_NIT,
  numDocumento: soloDigitos(empresa.nit),
  nrc: sinGuiones(empresa.nrc) || null,
  nombre: empresa.legal_name || 'Donatario',
  codActividad: empresa.giro_code && empresa.giro_code.length >= 2 ? empresa.giro_code : '10005',
  descActividad: empresa.giro?.trim() ? empresa.giro : 'Otras Actividades',
  nombreComercial: nombreComercialDe(empresa.commercial_name),
  direccion: buildDireccion(empresa, 'El Comprobante de Donación'),
  telefono: textoONull(empresa.phone),
  correo: textoONull(empresa.email),
  codEstable: empresa.cod_establecimiento ? LUGAR : null,
  codPuntoVenta: empresa.cod_punto_venta ? LUGAR : null,
});

/**
 * Takes the figures from `valorDonado`, which has already subtracted the depreciation: 3 × 10 less
 * 12.50 arrives as a value of 17.50.
 */
function lineaDonada(item: DTERequestItem, i: number) {
  const { tipoDonacion, cantidad, valorUni, depreciacion, valor } = valorDonado(item);
  // A gift worth 100 with 100.01 of depreciation would be entered at −0.01, so it stops here with
  // the article's name in the message.
  if (depreciacion > 0 && valor < 0)
    throw new Error(
      `El Comprobante de Donación no se puede emitir: la depreciación de «${item.description}» es mayor que su valor.`,
    );
  // Money is given once, however its amount was typed.
  const enDinero = tipoDonacion === DONACION.dinero;
  // For money the quantity becomes 1 and the unit value the full value, so the two still multiply
  // to it: 2 × 50 is written as 1 × 100. Goods and services keep the quantity and unit value they
  // came with.
  return {
    numItem: i + 1,
    tipoDonacion,
    cantidad: enDinero ? 1 : cantidad,
    codigo: enDinero ? 'USD' : null,
    uniMedida: tipoDonacion === DONACION.bienes ? 59 : 99,
    descripcion: item.description,
    tipoDepreciacion: depreciacion,
    valorUni: enDinero ? valor : valorUni,
    valor,
  };
}

/** What the company received as a gift: it issues the document, and the donor is its receptor. */
export function buildDTEJsonCD(
  solicitud: DTERequest,
  empresa: IdentidadDeEmpresa,
  codigoGeneracion: string,
  numeroControl: string,
  ahora = new Date(),
) {
  // Read once and used twice: the number in the receptor and the one under the associated
  // documents cannot differ.
  const identidad = identidadDelReceptor(solicitud);
  const resolucion = resolucionDeDonatario(empresa);
  // Checked before the lines and the company's address, so this is the message the user sees first
  // when several things are missing.
  if (!resolucion)
    throw new Error(
      'El Comprobante de Donación no se puede emitir sin el número de tu resolución de donataria: escríbelo en Ajustes → Mi negocio.',
    );
  const cuerpoDocumento = solicitud.items.map(lineaDonada);
  // Adds the values as written on the lines, after depreciation, so the total agrees with what the
  // document shows.
  const valorTotal = sumar(cuerpoDocumento.map(({ valor }) => valor));

  // The donor's address is not demanded, unlike the company's. A donor without residence data is
  // written as domiciled, with country SV. Any split of payments in the request is ignored: one
  // payment carries the whole value.
  return {
    identificacion: identificacionDe('15', solicitud, codigoGeneracion, numeroControl, ahora),
    receptor: {
      ...identidad,
      nombre: solicitud.clientName ?? '',
      codActividad: solicitud.clientCodActividad || null,
      descActividad: solicitud.clientDescActividad || null,
      direccion: direccionDelCliente(solicitud),
      telefono: solicitud.clientPhone || null,
      correo: solicitud.clientEmail || null,
      codDomiciliado: solicitud.clientCodDomiciliado ?? 1,
      codPais: solicitud.clientCodPais || 'SV',
    },
    emisor: donatario(empresa),
    cuerpoDocumento,
    resumen: {
      valorTotal,
      totalLetras: numeroALetras(valorTotal),
      pagos: [{ codigo: solicitud.paymentMethod ?? '01', montoPago: valorTotal, referencia: null }],
    },
    otrosDocumentos: [
      {
        codDocAsociado: 1,
        descDocumento: 'Resolución de calificación',
        detalleDocumento: resolucion,
      },
      {
        codDocAsociado: 2,
        descDocumento: 'Documento de Identidad',
        detalleDocumento: textoONull(identidad.numDocumento),
      },
    ],
    apendice: null,
  };
}

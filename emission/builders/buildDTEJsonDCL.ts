/*
 * Builds the JSON of document 09 from the settlement figures in `dclSummary`. Two checks come
 * before anything is assembled: the compulsory amounts must be positive, and somebody must be
 * named as delivering. After that `cuerpoDe` rounds the figures and fills the gaps that may be
 * filled. Missing data about the affiliate gets a default or null instead of an error.
 */
import { CORREO_SIN_DESTINATARIO } from '@/lib/fiscal/documentos/correoSinDestinatario';
import type { IdentidadDeEmpresa } from '@/lib/fiscal/documentos/documento';
import type { DTERequest, ResumenDeLiquidacion } from '@/lib/fiscal/documentos/solicitud';
import { numeroALetras } from '@/lib/utils/dinero/numeroALetras';
import { round2 } from '@/lib/utils/dinero/round2';
import { sinGuiones } from '@/lib/utils/texto/sinGuiones';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { alMenos } from './alMenos';
import { direccionDelCliente } from './direccion';
import { buildEmisorSectionDCL } from './emisor';
import { fechaConSiglo } from './fechaConSiglo';
import { identificacionDe } from './identificacion';

/**
 * The error lists the missing fields in this order. Amounts not named here, such as `comision`,
 * may be zero.
 */
const MONTOS_EXIGIDOS = [
  'valorOperaciones',
  'subTotal',
  'iva',
  'montoSujetoPercepcion',
  'ivaPercibido',
  'liquidoApagar',
] as const;

/**
 * Null, undefined and an empty string give 0, and text such as '130.004' gives 130. Text that is
 * no number is not turned into 0.
 */
const monto = (cifra: number | string | null | undefined): number => round2(Number(cifra ?? 0));

function exigirMontos(resumen: ResumenDeLiquidacion) {
  // The rounded value is the one tested, since it is the one that will be written: 0.004 would
  // appear as zero, so it is refused. `isFinite` adds the case of an infinite amount, which is
  // greater than zero.
  const faltan = MONTOS_EXIGIDOS.filter((campo) => {
    const valor = monto(resumen[campo]);
    return !(Number.isFinite(valor) && valor > 0);
  });
  if (faltan.length === 0) return;
  const [verbo, llegada] = faltan.length > 1 ? ['deben', 'llegaron'] : ['debe', 'llegó'];
  throw new Error(
    `El Documento Contable de Liquidación no se puede emitir: ${faltan.join(', ')} ${verbo} ser mayor que cero y ${llegada} vacío o en cero. El esquema fe-dcl-v2 los exige positivos; poner cero sería inventar el dato.`,
  );
}

function quienEntrega({ extensionEntrega }: DTERequest) {
  // An empty string counts as missing, so one name without a document number is refused as well.
  if (!extensionEntrega?.nombEntrega || !extensionEntrega.docuEntrega)
    throw new Error(
      'El Documento Contable de Liquidación exige los datos de quien entrega (nombEntrega y docuEntrega): fe-dcl-v2 los tiene como requeridos en #/extension.',
    );
  // Only these three fields go into the document; anything else in `extensionEntrega` stays
  // behind.
  const { nombEntrega, docuEntrega, codEmpleado } = extensionEntrega;
  return { nombEntrega, docuEntrega, codEmpleado: codEmpleado || null };
}

function correoDelAfiliado(correo: string | null | undefined): string {
  // Two sieves: a text that is too short is replaced first, then one without an '@'. 'sin arroba'
  // passes the first and falls at the second.
  const limpio = alMenos(6, correo, CORREO_SIN_DESTINATARIO);
  return limpio.includes('@') ? limpio : CORREO_SIN_DESTINATARIO;
}

function cuerpoDe(liquidacion: ResumenDeLiquidacion) {
  const { periodoLiquidacionFechaInicio: inicio, periodoLiquidacionFechaFin: fin } = liquidacion;
  // Worked out ahead because it also decides the description, which is written only beside a
  // positive amount and cut to 100 characters.
  const montoSinPercepcion = monto(liquidacion.montoSinPercepcion);
  // Rounded once for both the figure and its words: 999.996 is written as 1000 and spelled as one
  // thousand.
  const liquidoApagar = monto(liquidacion.liquidoApagar);
  // `cantidadDoc` keeps a 0 and stays null when absent, while an absent amount becomes 0. An
  // unreadable `porcentComision` also becomes 0, and a readable one is not rounded.
  return {
    periodoLiquidacionFechaInicio: inicio ? fechaConSiglo(inicio) : null,
    periodoLiquidacionFechaFin: fin ? fechaConSiglo(fin) : null,
    codLiquidacion: liquidacion.codLiquidacion || null,
    cantidadDoc: liquidacion.cantidadDoc == null ? null : Number(liquidacion.cantidadDoc),
    valorOperaciones: monto(liquidacion.valorOperaciones),
    montoSinPercepcion,
    descripSinPercepcion:
      montoSinPercepcion > 0
        ? (liquidacion.descripSinPercepcion || 'Operaciones no sujetas a percepción').slice(0, 100)
        : null,
    subTotal: monto(liquidacion.subTotal),
    iva: monto(liquidacion.iva),
    montoSujetoPercepcion: monto(liquidacion.montoSujetoPercepcion),
    ivaPercibido: monto(liquidacion.ivaPercibido),
    comision: monto(liquidacion.comision),
    porcentComision: Number(liquidacion.porcentComision) || 0,
    ivaComision: monto(liquidacion.ivaComision),
    liquidoApagar,
    totalLetras: numeroALetras(liquidoApagar),
    observaciones: liquidacion.observaciones || null,
  };
}

/** A period settled with an affiliate. The figures come from the form; none is computed here. */
export function buildDTEJsonDCL(
  solicitud: DTERequest,
  empresa: IdentidadDeEmpresa,
  codigoGeneracion: string,
  numeroControl: string,
  ahora = new Date(),
) {
  const liquidacion = solicitud.dclSummary ?? {};
  // This has to run before `cuerpoDe`, where a missing amount would quietly become 0. A null
  // `dclSummary` arrives here as an empty object, so all six names are reported at once.
  exigirMontos(liquidacion);
  const extension = quienEntrega(solicitud);

  // The address is not wrapped in a demand here, so it may be null. Activity code and description
  // fall back separately when shorter than five characters.
  return {
    identificacion: identificacionDe('09', solicitud, codigoGeneracion, numeroControl, ahora),
    emisor: buildEmisorSectionDCL(empresa),
    receptor: {
      nit: sinGuiones(solicitud.clientNit),
      nrc: sinGuiones(solicitud.clientNrc) || null,
      nombre: solicitud.clientName ?? '',
      codActividad: alMenos(5, solicitud.clientCodActividad, '10006'),
      descActividad: alMenos(5, solicitud.clientDescActividad, 'Comercio'),
      nombreComercial: null,
      tipoEstablecimiento: solicitud.clientTipoEstablecimiento || '02',
      direccion: direccionDelCliente(solicitud),
      telefono: textoONull(solicitud.clientPhone),
      correo: correoDelAfiliado(solicitud.clientEmail),
    },
    cuerpoDocumento: cuerpoDe(liquidacion),
    extension,
    apendice: null,
  };
}

/*
 * Turns a request and the company's identity into the JSON of document 07. The identification is
 * made first because its emission date serves lines that bring no date. Each retention item
 * becomes a numbered line only if both of its rounded amounts are above zero, and the totals are
 * added from the finished lines rather than from the request. A bad line therefore stops the
 * document before the client's address or the issuer is looked at.
 */
import type { IdentidadDeEmpresa } from '@/lib/fiscal/documentos/documento';
import type { DTERequest, RetencionDeLaSolicitud } from '@/lib/fiscal/documentos/solicitud';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { numeroALetras } from '@/lib/utils/dinero/numeroALetras';
import { sinGuiones } from '@/lib/utils/texto/sinGuiones';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { direccionDelCliente, exigirDireccion } from './direccion';
import { buildEmisorSection } from './emisor';
import { fechaConSiglo } from './fechaConSiglo';
import { identificacionDe } from './identificacion';
import { sumar } from './lineas';
import { identidadDelReceptor } from './receptor';
import { montosRetenidos } from './sumas';

const DOCUMENTO = 'El Comprobante de Retención';

/** One percent of a small base is less than a cent, which the schema refuses without saying why. */
function montosExigidos(retencion: RetencionDeLaSolicitud, numItem: number) {
  const { base, retenido } = montosRetenidos(retencion);
  // Asking for `> 0` and negating by the empty branch means that NaN counts as missing too; a test
  // for `<= 0` would let it through.
  const faltan = [
    ...(base > 0 ? [] : ['el monto sujeto a retención']),
    ...(retenido > 0 ? [] : ['el IVA retenido']),
  ];
  if (faltan.length === 0) return { base, retenido };
  // A positive base can only get here because the tax rounded away, as 0.003 on 0.30 does. Without
  // a base the first thing to look at is the source document, even when both amounts are missing.
  const remedio =
    base > 0
      ? `Una retención sobre ${formatCurrency(base)} se redondea a cero: hace falta una base más alta para que la retención llegue al centavo.`
      : 'Revisa el documento que estás reteniendo.';
  throw new Error(
    `${DOCUMENTO} no se puede emitir: en el ítem ${numItem}, ${faltan.join(' y ')} ${faltan.length > 1 ? 'quedan' : 'queda'} en $0.00. El esquema fe-cr-v2 los exige mayores que cero. ${remedio}`,
  );
}

/** Purchases from excluded subjects are reported under the code of a Crédito fiscal. */
function tipoRetenido(tipo: string | number | null | undefined): string {
  // Null, an empty string and 0 all become '03', and a number is padded, so 7 gives '07'. The
  // padding comes before the comparison with '14', which is made on text.
  const codigo = String(tipo || '03').padStart(2, '0');
  return codigo === '14' ? '03' : codigo;
}

function lineaRetenida(retencion: RetencionDeLaSolicitud, numItem: number, hoy: string) {
  const { base, retenido } = montosExigidos(retencion, numItem);
  // `??` lets a `tipoGeneracion` of 0 stand and turns to `tipoDoc` only when it is null or
  // undefined. The texts use `||`, so an empty `numDocumento` gives way to `numeroDocumento`.
  return {
    numItem,
    tipoDte: tipoRetenido(retencion.tipoDte),
    tipoGeneracion: Number(retencion.tipoGeneracion ?? retencion.tipoDoc ?? 2),
    numeroDocumento: retencion.numDocumento || retencion.numeroDocumento || '',
    fechaEmision: fechaConSiglo(retencion.fechaEmision || hoy),
    montoSujetoGrav: base,
    codigoRetencionMH: retencion.codigoRetencionMH || '22',
    ivaRetenido: retenido,
    descripcion: retencion.descripcion || 'Retención',
  };
}

export function buildDTEJsonCR(
  solicitud: DTERequest,
  empresa: IdentidadDeEmpresa,
  codigoGeneracion: string,
  numeroControl: string,
  ahora = new Date(),
) {
  const identificacion = identificacionDe('07', solicitud, codigoGeneracion, numeroControl, ahora);
  // Items are numbered from 1, the same number the error message quotes. A request without
  // `retentionItems` maps to an empty body.
  const cuerpoDocumento = (solicitud.retentionItems ?? []).map((retencion, i) =>
    lineaRetenida(retencion, i + 1, identificacion.fecEmi),
  );
  // Kept in one constant because the summary states it in figures and in words, and the two must
  // agree.
  const totalIvaRetenido = sumar(cuerpoDocumento.map((linea) => linea.ivaRetenido));

  // The address is compulsory, so `exigirDireccion` wraps it. Only a null or undefined street text
  // is replaced by 'El Salvador'; an empty one is passed on as it is.
  const receptor = {
    ...identidadDelReceptor(solicitud),
    nombre: solicitud.clientName ?? '',
    codActividad: solicitud.clientCodActividad ?? '',
    descActividad: solicitud.clientDescActividad ?? '',
    nombreComercial: null,
    direccion: exigirDireccion(
      direccionDelCliente({
        ...solicitud,
        clientDireccion: solicitud.clientDireccion ?? 'El Salvador',
      }),
      'del cliente',
      DOCUMENTO,
    ),
    telefono: sinGuiones(solicitud.clientPhone) || null,
    correo: textoONull(solicitud.clientEmail),
  };
  // `telefono` is taken out of the spread because it is written again below without hyphens, or as
  // null when nothing is left.
  const { telefono, correo, codEstable, codPuntoVenta, ...emisor } = buildEmisorSection(
    empresa,
    DOCUMENTO,
  );

  return {
    identificacion,
    emisor: {
      ...emisor,
      // Only a registered business withholds: without its number the schema gate refuses.
      nrc: emisor.nrc ?? '',
      codEstable,
      codPuntoVenta,
      telefono: sinGuiones(telefono) || null,
      correo,
    },
    receptor,
    cuerpoDocumento,
    resumen: {
      totalSujetoRetencion: sumar(cuerpoDocumento.map((linea) => linea.montoSujetoGrav)),
      totalIva: 0,
      totalIvaRetenido,
      totalLetras: numeroALetras(totalIvaRetenido),
      observaciones: solicitud.observaciones || null,
    },
    apendice: null,
  };
}

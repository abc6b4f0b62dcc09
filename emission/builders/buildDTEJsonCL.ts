import { numeroALetras } from '@/lib/utils/dinero/numeroALetras';
import { round2 } from '@/lib/utils/dinero/round2';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { direccionDelCliente, exigirDireccion } from './direccion';
import type { IdentidadDeEmpresa, TributoDelResumen } from './documento';
import { buildEmisorSection } from './emisor';
import { identificacionDe } from './identificacion';
import { tributoIva } from './lineas';
import { identidadDelReceptor } from './receptor';
import type { DocumentoLiquidado, DTERequest } from './solicitud';
import { sumasDeLiquidados } from './sumas';

const lineaLiquidada = (documento: DocumentoLiquidado, i: number) => ({
  numItem: i + 1,
  tipoDte: documento.tipoDte,
  tipoGeneracion: documento.tipoGeneracion,
  numeroDocumento: documento.numeroDocumento,
  fechaEmision: documento.fechaEmision || documento.fechaGeneracion,
  ventaNoSuj: documento.ventaNoSuj ?? 0,
  ventaExenta: documento.ventaExenta ?? 0,
  ventaGravada: documento.ventaGravada ?? 0,
  exportaciones: documento.exportaciones ?? 0,
  tributos: documento.tributos?.length ? documento.tributos : null,
  ivaItem: documento.ivaItem ?? 0,
  observaciones: documento.observaciones || documento.obsItem || null,
});

/** A document's whole VAT counts for each tribute that it names, but for the exports' 0 %. */
function tributosLiquidados(
  lineas: ReturnType<typeof lineaLiquidada>[],
): TributoDelResumen[] | null {
  const porCodigo = new Map<string, number>();
  for (const { tributos, ivaItem } of lineas)
    for (const codigo of tributos ?? [])
      porCodigo.set(codigo, round2((porCodigo.get(codigo) ?? 0) + (codigo === 'C3' ? 0 : ivaItem)));
  if (porCodigo.size === 0) return null;
  return [...porCodigo].map(([codigo, valor]) =>
    codigo === '20' ? tributoIva(valor) : { codigo, descripcion: 'Impuesto', valor },
  );
}

/** What a commission agent sold for somebody else, told to that principal document by document. */
export function buildDTEJsonCL(
  solicitud: DTERequest,
  empresa: IdentidadDeEmpresa,
  codigoGeneracion: string,
  numeroControl: string,
  ahora = new Date(),
) {
  const { nrc, ...identidad } = identidadDelReceptor(solicitud);
  const receptor = {
    ...identidad,
    codDomiciliado: solicitud.clientCodDomiciliado ?? 1,
    nrc,
    nombre: solicitud.clientName ?? '',
    codActividad: solicitud.clientCodActividad ?? '',
    descActividad: solicitud.clientDescActividad ?? '',
    nombreComercial: null,
    direccion: exigirDireccion(
      direccionDelCliente(solicitud),
      'del cliente',
      'El Comprobante de Liquidación',
    ),
    telefono: textoONull(solicitud.clientPhone),
    correo: textoONull(solicitud.clientEmail),
  };

  const documentos = solicitud.lcItems ?? [];
  const cuerpoDocumento = documentos.map(lineaLiquidada);
  const { totalNoSuj, totalExenta, totalGravada, exportacion, subTotalVentas, total } =
    sumasDeLiquidados(documentos);

  return {
    identificacion: identificacionDe('08', solicitud, codigoGeneracion, numeroControl, ahora),
    emisor: buildEmisorSection(empresa),
    receptor,
    cuerpoDocumento,
    resumen: {
      totalNoSuj,
      totalExenta,
      totalGravada,
      exportacion,
      subTotalVentas,
      tributos: tributosLiquidados(cuerpoDocumento),
      montoTotalOperacion: total,
      ivaPerci: 0,
      total,
      totalLetras: numeroALetras(total),
      condicionOperacion: solicitud.paymentCondition,
      observaciones: null,
    },
    apendice: null,
  };
}

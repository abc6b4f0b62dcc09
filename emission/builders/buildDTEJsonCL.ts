/*
 * Builds a settlement out of documents already issued. The list in `lcItems` is read three times:
 * for the lines, for the sums and for the tributes of the summary. Amounts are taken as the
 * documents state them, so returns come in as negative figures and lower the totals. Only the
 * principal's address is demanded here; an empty list still gives a document.
 */
import type { IdentidadDeEmpresa, TributoDelResumen } from '@/lib/fiscal/documentos/documento';
import type { DocumentoLiquidado, DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { numeroALetras } from '@/lib/utils/dinero/numeroALetras';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { direccionDelCliente, exigirDireccion } from './direccion';
import { buildEmisorSection } from './emisor';
import { juntarEspecificos } from './especificos';
import { identificacionDe } from './identificacion';
import { tributoIva } from './lineas';
import { identidadDelReceptor } from './receptor';
import { sumasDeLiquidados } from './sumas';

/**
 * Dates and remarks use `||`, so an empty text also falls through to the other field; amounts use
 * `??`, which keeps a stated zero and fills only what is absent. An empty list of tributes becomes
 * null.
 */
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

/** Each tribute that the documents name: the VAT they stated, and what else they charged. */
function tributosLiquidados(documentos: DocumentoLiquidado[]): TributoDelResumen[] | null {
  // Goes by the codes each document names: VAT stated in `ivaItem` without code 20 in the list
  // adds nothing here.
  const nombrados = documentos.flatMap(({ tributos, ivaItem, especificos }) =>
    (tributos ?? []).map((codigo) => {
      // `tributoIva` is called only for its description. The amount is the one the document
      // stated, not thirteen percent worked out anew, and it may be negative for a return.
      if (codigo === '20')
        return { codigo, descripcion: tributoIva(0).descripcion, monto: ivaItem ?? 0 };
      // A code without a matching entry in `especificos` is still listed, with a general
      // description and an amount of 0, so no named tribute disappears from the summary.
      return (
        especificos?.find((uno) => uno.codigo === codigo) ?? {
          codigo,
          descripcion: 'Impuesto',
          monto: 0,
        }
      );
    }),
  );
  // Entries with the same code are joined into one: VAT of 13 and a return of −2.60 give a single
  // 10.40. When no document names a tribute the summary carries null, not an empty list.
  return nombrados.length > 0 ? juntarEspecificos(nombrados) : null;
}

/** What a commission agent sold for somebody else, told to that principal document by document. */
export function buildDTEJsonCL(
  solicitud: DTERequest,
  empresa: IdentidadDeEmpresa,
  codigoGeneracion: string,
  numeroControl: string,
  ahora = new Date(),
) {
  // `nrc` is taken out of the spread only to be written further down, after `codDomiciliado`; its
  // value does not change.
  const { nrc, ...identidad } = identidadDelReceptor(solicitud);
  // `exigirDireccion` throws when the address is incomplete, and its message names both the client
  // and this document. The trade name is left null even when the client has one.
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

  // A request without the list counts as settling nothing: the lines come out empty, and the
  // schema gate refuses that later.
  const documentos = solicitud.lcItems ?? [];
  const cuerpoDocumento = documentos.map(lineaLiquidada);
  // Summed from the documents rather than from the lines above, so both must treat absent amounts
  // alike. `total` is the sales plus the VAT stated: 145 + 10.405 gives 155.41.
  const { totalNoSuj, totalExenta, totalGravada, exportacion, subTotalVentas, total } =
    sumasDeLiquidados(documentos);

  // `total` stands in the summary twice and once more in words, all from the same figure, since
  // `ivaPerci` is fixed at 0 and nothing comes between them.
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
      tributos: tributosLiquidados(documentos),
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

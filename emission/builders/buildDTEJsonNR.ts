/*
 * Builds the type '04' document, for goods that are moved and not sold. It first drops the
 * specific taxes that seRefleja picks out, then derives both the lines and the totals from that
 * same filtered list, so the two agree. Amounts are net with VAT on top, as in the credit and
 * debit notes, but nothing is withheld and there is no amount to pay: the words spell out the
 * operation's total.
 */
import { seRefleja } from '@/lib/fiscal/catalogos/cat015';
import type { IdentidadDeEmpresa } from '@/lib/fiscal/documentos/documento';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { numeroALetras } from '@/lib/utils/dinero/numeroALetras';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { direccionDelCliente } from './direccion';
import { buildDocumentoRelacionado } from './documentoRelacionado';
import { buildEmisorSection } from './emisor';
import { identificacionDe } from './identificacion';
import { nombraElIva, tributosDelResumen } from './lineas';
import { identidadDelReceptor } from './receptor';
import { lineaNeta, sumasNetas } from './sumas';
import { conTributosAparte } from './tributosAparte';

/** Goods that travel without being sold. */
export function buildDTEJsonNR(
  solicitud: DTERequest,
  empresa: IdentidadDeEmpresa,
  codigoGeneracion: string,
  numeroControl: string,
  ahora = new Date(),
) {
  // Holds one entry at most. Its number is repeated on each line, and an empty list turns into
  // null in the document.
  const relacionado = buildDocumentoRelacionado(solicitud.documentosRelacionados);
  // Taxes that only inform are told where the goods are sold.
  const items = solicitud.items.map((item) => ({
    ...item,
    tributos_especificos: item.tributos_especificos?.filter(({ codigo }) => !seRefleja(codigo, 3)),
  }));
  // Works on the filtered items, never on solicitud.items, or a dropped tax would come back in the
  // lines.
  const lineas = items.map((item, i) => {
    const { linea, especificos } = lineaNeta(item);
    // '20' follows the taxable flag and not the amount, so goods priced at 0 still name it. An
    // undefined flag counts as taxable.
    const tributos = [
      ...(item.taxable === false ? [] : ['20']),
      ...especificos.map(({ codigo }) => codigo),
    ];
    return {
      numItem: i + 1,
      tipoItem: 1,
      numeroDocumento: relacionado[0]?.numeroDocumento ?? null,
      codigo: null,
      codTributo: null,
      descripcion: item.description,
      ...linea,
      tributos: tributos.length > 0 ? tributos : null,
    };
  });
  // No second argument, so no withholding is asked for.
  const sumas = sumasNetas(items);
  const { totalExenta, totalGravada, subTotalVentas, descuentos, montoTotalOperacion } = sumas;

  // Optional details fall back to null here and the address may be null too, as nothing demands
  // it. The summary asks the lines whether they name VAT, so a tribute with value 0 still appears
  // when every price is 0.
  return {
    identificacion: identificacionDe('04', solicitud, codigoGeneracion, numeroControl, ahora),
    documentoRelacionado: relacionado.length > 0 ? relacionado : null,
    emisor: buildEmisorSection(empresa),
    receptor: {
      ...identidadDelReceptor(solicitud),
      nombre: solicitud.clientName ?? '',
      codActividad: solicitud.clientCodActividad || null,
      descActividad: solicitud.clientDescActividad || null,
      nombreComercial: null,
      direccion: direccionDelCliente(solicitud),
      telefono: solicitud.clientPhone || null,
      correo: textoONull(solicitud.clientEmail),
      bienTitulo: solicitud.bienTitulo ?? '01',
    },
    ventaTercero: null,
    cuerpoDocumento: conTributosAparte(lineas, items),
    resumen: {
      totalNoSuj: 0,
      totalExenta,
      totalGravada,
      subTotalVentas,
      descuNoSuj: 0,
      descuExenta: 0,
      descuGravada: 0,
      porcentajeDescuento: 0,
      totalDescu: descuentos,
      tributos: tributosDelResumen(nombraElIva(lineas), sumas.iva, sumas.especificos),
      subTotal: subTotalVentas,
      montoTotalOperacion,
      totalLetras: numeroALetras(montoTotalOperacion),
      observaciones: textoONull(solicitud.observaciones),
    },
    apendice: null,
  };
}

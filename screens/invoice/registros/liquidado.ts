import { ivaSobre } from '@/emission/builders/lineas';
import { sumasDeLiquidados } from '@/emission/builders/sumas';
import { FORMA_CODIGO } from '@/lib/fiscal/documentos/codigosDelDte';
import type { DocumentoLiquidado } from '@/lib/fiscal/documentos/solicitud';
import { netoDeBrutoEnCentavos } from '@/lib/fiscal/precios/iva';
import { getTributo, type TributoDeLinea } from '@/lib/fiscal/precios/tributos';
import { aCentavos, aDolares } from '@/lib/utils/dinero/centavos';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { round2 } from '@/lib/utils/dinero/round2';
import { leerFechaPasada } from '@/lib/utils/fechas/fechaEscrita';
import { enFrase } from '../enFrase';
import { faltaDelDocumento } from './faltaDelDocumento';

/** A sale on somebody else's account, as its stored row tells it. */
export interface DocumentoLiquidable {
  id: string;
  document_type: string;
  generation_code: string;
  emission_date: string | null;
  total: number;
  /** What returns and credit notes took of it since. */
  devuelto: number;
  /** Its date of issue, as the document itself states it. */
  fecEmi: string | null;
  resumen: {
    totalNoSuj?: number;
    totalExenta?: number;
    totalGravada?: number;
    totalIva?: number;
    montoTotalOperacion?: number;
    tributos?: { codigo: string; descripcion?: string; valor: number }[] | null;
  } | null;
}

const ELECTRONICO = 2;
const FACTURA = '01';
const EXPORTACION = '11';

const IVA_DE_EXPORTACION = 'C3';

type Montos = Required<
  Pick<
    DocumentoLiquidado,
    'ventaNoSuj' | 'ventaExenta' | 'ventaGravada' | 'exportaciones' | 'ivaItem'
  >
>;

/** What came on top of a sale besides its VAT: the principal owes it too. */
const especificosDe = (resumen: DocumentoLiquidable['resumen']): TributoDeLinea[] =>
  (resumen?.tributos ?? [])
    .filter(({ codigo, valor }) => getTributo(codigo)?.exentoDeIva && valor > 0)
    .map(({ codigo, descripcion = 'Impuesto', valor }) => ({ codigo, descripcion, monto: valor }));

const conTributos = (montos: Montos, especificos: TributoDeLinea[] = []) => ({
  ...montos,
  especificos,
  tributos: [
    ...(montos.ventaGravada! > 0 ? ['20'] : []),
    ...(montos.exportaciones! > 0 ? [IVA_DE_EXPORTACION] : []),
    ...especificos.map(({ codigo }) => codigo),
  ],
});

function montosDelResumen(tipo: string, resumen: DocumentoLiquidable['resumen']): Montos {
  const { totalNoSuj, totalExenta, totalGravada, totalIva, montoTotalOperacion, tributos } =
    resumen ?? {};
  const exentos = { ventaNoSuj: round2(totalNoSuj || 0), ventaExenta: round2(totalExenta || 0) };
  const gravada = round2(totalGravada || 0);
  if (tipo === EXPORTACION) {
    // With its freight and insurance: it counts with all that it came to.
    const exportaciones = round2(montoTotalOperacion || 0) || gravada;
    return { ...exentos, ventaGravada: 0, exportaciones, ivaItem: 0 };
  }
  const delTributo = tributos?.find(({ codigo }) => codigo === '20')?.valor;
  const ivaItem = round2(totalIva ?? delTributo ?? 0);
  return {
    ...exentos,
    // An invoice to a final consumer states its sales with the VAT inside.
    ventaGravada: tipo === FACTURA ? round2(gravada - ivaItem) : gravada,
    exportaciones: 0,
    ivaItem,
  };
}

/** The line that settles one of the company's own documents. */
export const liquidadoDe = (documento: DocumentoLiquidable): DocumentoLiquidado => ({
  tipoDte: documento.document_type,
  tipoGeneracion: ELECTRONICO,
  numeroDocumento: documento.generation_code,
  fechaGeneracion: documento.emission_date || documento.fecEmi || '',
  ...conTributos(
    montosDelResumen(documento.document_type, documento.resumen),
    especificosDe(documento.resumen),
  ),
});

/** A document of elsewhere, as its form holds it. */
export interface LiquidadoEscrito {
  tipoDte: string;
  numeroDocumento: string;
  fecha: string;
  gravada: string;
  iva: string;
  exenta: string;
  noSujeta: string;
  exportaciones: string;
}

export const LIQUIDADO_VACIO: LiquidadoEscrito = {
  tipoDte: '03',
  numeroDocumento: '',
  fecha: '',
  gravada: '',
  iva: '',
  exenta: '',
  noSujeta: '',
  exportaciones: '',
};

/** What keeps it from being added, in a sentence. */
export function faltaEnElLiquidado(escrito: LiquidadoEscrito): string | null {
  const { gravada, exenta, noSujeta, exportaciones } = escrito;
  const faltan = [
    ...faltaDelDocumento(escrito.numeroDocumento, escrito.fecha),
    ![gravada, exenta, noSujeta, exportaciones].some(leerMonto) && 'un monto',
  ].filter((falta) => falta !== false);
  return faltan.length > 0 ? enFrase(faltan) : null;
}

/** People round a VAT in different ways. */
const esElIvaDe = (neta: number, iva: number) => iva > 0 && Math.abs(iva - ivaSobre(neta)) < 0.1;

/**
 * A taxed amount without VAT. An invoice to a final consumer has it inside, but who types the VAT
 * beside it may have taken it out already.
 */
function sinIva(tipo: string, gravada: number, iva: number): number {
  if (tipo !== FACTURA) return gravada;
  const neta = aDolares(netoDeBrutoEnCentavos(aCentavos(gravada)));
  return !esElIvaDe(neta, iva) && esElIvaDe(gravada, iva) ? gravada : neta;
}

/** The line of a document typed by hand, or null while something is missing. */
export function liquidadoEscrito(escrito: LiquidadoEscrito): DocumentoLiquidado | null {
  const { tipoDte, numeroDocumento, fecha } = escrito;
  const monto = (texto: string) => leerMonto(texto) ?? 0;
  const gravada = monto(escrito.gravada);
  const iva = monto(escrito.iva);
  const ventaExenta = monto(escrito.exenta);
  const ventaNoSuj = monto(escrito.noSujeta);
  const exportaciones = monto(escrito.exportaciones);
  const fechaGeneracion = leerFechaPasada(fecha);
  if (!FORMA_CODIGO.test(numeroDocumento) || !fechaGeneracion) return null;
  if (Math.max(gravada, ventaExenta, ventaNoSuj, exportaciones) <= 0) return null;
  const ventaGravada = gravada > 0 ? sinIva(tipoDte, gravada, iva) : 0;
  return {
    tipoDte,
    tipoGeneracion: ELECTRONICO,
    numeroDocumento,
    fechaGeneracion,
    ...conTributos({
      ventaNoSuj,
      ventaExenta,
      ventaGravada,
      exportaciones,
      ivaItem: ventaGravada > 0 ? ivaSobre(ventaGravada) : iva,
    }),
  };
}

/** What a settled document comes to, VAT included. */
export const totalLiquidado = (uno: DocumentoLiquidado): number => sumasDeLiquidados([uno]).total;

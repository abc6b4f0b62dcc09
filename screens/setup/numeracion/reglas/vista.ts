/** What both faces of the numbering question show; they differ in look and words alone. */
import { AMBIENTE_PRODUCCION } from '@/lib/fiscal/ambientes';
import { armarNumeroControl, leerNumeroControl } from '@/lib/fiscal/documentos/codigosDelDte';
import { TIPO_DTE_LABELS } from '@/lib/fiscal/documentos/etiquetasDte';
import { escribirFecha } from '@/lib/utils/fechas/fechaEscrita';
import { conMiles } from '@/lib/utils/texto/conMiles';
import type { Declarado, RespuestaDeNumeracion, Serie } from './declarados';

/**
 * A type without a label is still shown by its code; an absent or empty one becomes plain
 * 'Documento'.
 */
const nombreDelTipo = (tipo: string | undefined) =>
  tipo ? (TIPO_DTE_LABELS[tipo] ?? `Documento tipo ${tipo}`) : 'Documento';

/**
 * Only an exact match with the production value speaks of a real invoice; null, as when no company
 * is loaded, gets the wording for tests.
 */
export const tituloDeDocumentos = (ambiente: unknown, ejercicio: number) =>
  ambiente === AMBIENTE_PRODUCCION
    ? `Tu última factura de ${ejercicio}`
    : `Tu último documento de pruebas de ${ejercicio}`;

export function vistaDeDeclarado(doc: Declarado, escribir: (numero: number) => string) {
  // A control number that can't be read doesn't break the row: the title becomes 'Documento · N.º
  // —'.
  const numero = leerNumeroControl(doc.numeroControl);
  const leido = `Leído de ${doc.nombreArchivo || 'tu archivo'}`;
  const origen = doc.origen === 'escrito' ? 'Escrito a mano' : leido;
  return {
    titulo: `${nombreDelTipo(numero?.tipo)} · N.º ${numero ? escribir(numero.consecutivo) : '—'}`,
    origen: doc.fecEmi ? `${origen} · ${escribirFecha(doc.fecEmi)}` : origen,
    reparo: doc.reparos[0]?.texto,
  };
}

type Suerte = 'confirmado' | 'en_espera' | 'rehusado';
/**
 * Partial makes a lookup possibly undefined, so the caller must choose a fallback. It takes
 * 'rehusado': a state not listed here is never shown as confirmed.
 */
const SUERTES: Partial<Record<string, Suerte>> = {
  confirmado: 'confirmado',
  sin_consulta: 'en_espera',
  otro_anio: 'en_espera',
};

type Codigos = { cod_establecimiento_mh: string | null; cod_punto_venta_mh: string | null };

/** The authority's answer: each document's fate, and how each series goes on. */
export function vistaDeRespuesta(respuesta: RespuestaDeNumeracion | null, empresa: Codigos | null) {
  const documentos = (respuesta?.documentos ?? []).map((documento) => ({
    ...documento,
    titulo: nombreDelTipo(documento.tipoDte),
    suerte: SUERTES[documento.estado] ?? 'rehusado',
  }));
  const confirmados = documentos.filter(({ suerte }) => suerte === 'confirmado');
  // An answer without a modelo counts as one counter for the whole business; only this exact value
  // separates the series.
  const centralizada = respuesta?.vista?.modelo !== 'por_establecimiento';
  // `||` lets an empty code fall back as well as a null one: M002 with no point of sale gives
  // M002P001.
  const propio = `${empresa?.cod_establecimiento_mh || 'M001'}${empresa?.cod_punto_venta_mh || 'P001'}`;
  const segmentoDe = ({ serie }: Serie) => (serie === '*' ? propio.slice(0, 8) : serie);
  const series = (respuesta?.vista?.series ?? []).map((serie) => {
    // Strictly greater: 9 and 9 is no jump, and the number shown is then today's. numeroControl is
    // built from siguiente_nuevo either way, so it is meant to be shown only beside a jump.
    const salta = serie.siguiente_nuevo > serie.siguiente_hoy;
    // A missing en_uso counts as in use; only an explicit false takes the series out of the
    // promised numbers.
    const enUso = serie.en_uso !== false;
    const deLaSerie = enUso
      ? `Tu próxima factura en ${serie.serie}`
      : `Si vuelves a vender en ${serie.serie}, tu factura`;
    return {
      serie: serie.serie,
      salta,
      enUso,
      cual: centralizada ? 'Tu próxima factura' : deLaSerie,
      numero: conMiles(salta ? serie.siguiente_nuevo : serie.siguiente_hoy),
      numeroControl: armarNumeroControl('01', segmentoDe(serie), serie.siguiente_nuevo),
      declarado: conMiles(serie.declarado),
    };
  });
  // Jumps in use decide salto, while a jump elsewhere only changes the wording. With both present,
  // bajada still speaks of the next invoice, because saltos is not empty.
  const saltos = series.filter(({ salta, enUso }) => salta && enUso);
  const ajena = series.find(({ salta, enUso }) => salta && !enUso);
  // Only confirmed documents count. The set keeps the order of first appearance, so otroTipo is
  // the first confirmed type that isn't '01'.
  const tipos = [...new Set(confirmados.map(({ tipoDte }) => tipoDte).filter(Boolean))];
  // With two or more different types at least one is not '01', so the search for otroTipo below
  // finds one whenever this holds.
  const compartenContador = centralizada && tipos.length > 1 && saltos.length > 0;
  return {
    documentos,
    confirmados,
    series,
    bajada: !confirmados.length
      ? 'Ningún documento quedó confirmado todavía.'
      : ajena && !saltos.length
        ? 'Revisa el número antes de confirmar.'
        : 'Revisa el número antes de confirmar: es el que va a llevar tu próxima factura.',
    /** The next number of the first series in use that jumps. */
    salto: saltos[0]?.numero,
    /** What is said when the next invoice's number doesn't change. */
    sinSalto: ajena
      ? `Guardamos hasta dónde llegó ${ajena.serie}. Hoy no vendes con ese código, así que tus próximas facturas siguen con su propia numeración.`
      : 'Tu numeración ya iba por delante, así que no hubo que moverla.',
    /** A type beside the Factura that goes on from that same number. */
    otroTipo: compartenContador ? nombreDelTipo(tipos.find((tipo) => tipo !== '01')) : null,
  };
}

export const UNO_DE_CADA_TIPO =
  'Si también emitías Créditos Fiscales u otro tipo, sube el último de cada uno.';

export const textoDeSubir = (docs: readonly Declarado[]) =>
  docs.length ? 'Subir el de otro tipo de documento' : 'Subir el archivo JSON';

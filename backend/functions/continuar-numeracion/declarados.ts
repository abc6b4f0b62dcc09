/*
 * Checks documents issued with another system against the authority's records. Each entry is first
 * read for its form, then looked up by type and generation code, and juzgar turns the record found
 * into a state and a message. The results keep the order of the entries, and falta tells the
 * caller why the questions stopped, or null if they didn't. Only 'confirmado' carries a seal, and
 * seriesDe counts no other state.
 */
import { leerCodigoGeneracion, leerNumeroControl } from '@/lib/fiscal/documentos/codigosDelDte';
import type { RespuestaDelMH } from '@/lib/fiscal/documentos/respuestaDelMH';
import { ejercicioActual } from '@/lib/fiscal/numeracion/ejercicioActual';
import type { SinFicha } from '../_comun/hacienda/conFicha';
import { consultar } from '../_comun/hacienda/consultar';
import type { Negocio } from '../_comun/hacienda/negocioDe';

/**
 * Entries beyond this number are cut off before the loop and get no result.
 */
const MAXIMO_DE_DOCUMENTOS = 9;

/** What the authority says of a document that another system issued. */
export interface Declarado {
  numeroControl: string;
  tipoDte: string;
  estado: 'confirmado' | 'sin_consulta' | 'otro_anio' | 'no_aceptado' | 'invalido';
  mensaje: string;
  sello?: string;
  /** Of a readable number: the place and till it counts for, and how far it got. */
  segmento?: string;
  consecutivo?: number;
}

type Juicio = Pick<Declarado, 'estado' | 'mensaje' | 'sello'>;

/** "26/12/2026 14:05:00" */
const anioDelSello = ({ fhProcesamiento }: RespuestaDelMH): number | null =>
  Number(/^\d{2}\/\d{2}\/(\d{4})/.exec(String(fhProcesamiento))?.[1]) || null;

/**
 * The order matters: a missing record first, then a number that belongs to another document, then
 * the year. Only what passes all three is confirmed, so a mismatched number is reported as such
 * whatever its year.
 */
function juzgar(numeroControl: string, sellado: RespuestaDelMH | null, ejercicio: number): Juicio {
  if (!sellado)
    return {
      estado: 'no_aceptado',
      mensaje: 'Hacienda no tiene un documento aceptado de tu NIT con ese código de generación.',
    };
  // A sealed number that can't be read is no ground for refusal. Only a readable and different one
  // makes the entry 'invalido'.
  const numeroSellado = leerNumeroControl(sellado.numeroControl)?.texto;
  if (numeroSellado && numeroSellado !== numeroControl)
    return {
      estado: 'invalido',
      mensaje: `Ese código de generación es del documento ${numeroSellado}. Revisa el número de control.`,
    };
  // "26/12/2026 14:05:00" gives 2026. A date in another form gives null, and the year is then not
  // held against the document.
  const anio = anioDelSello(sellado);
  if (anio && anio !== ejercicio)
    return {
      estado: 'otro_anio',
      mensaje: `Es de ${anio}. La numeración vuelve a 1 cada enero: sólo cuenta la de ${ejercicio}.`,
    };
  // An invalidated document is confirmed too, because its number has been used and the count must
  // go on after it.
  return {
    estado: 'confirmado',
    mensaje:
      sellado.estado === 'INVALIDADO'
        ? 'Hacienda confirma que es tuyo. Aunque lo anulaste, su número ya está usado.'
        : 'Hacienda confirma que es tuyo y que fue aceptado.',
    sello: sellado.selloRecibido ?? undefined,
  };
}

/** Asks the authority about each declared document, and stops where it no longer answers. */
export async function preguntarPorDeclarados(
  negocio: Negocio,
  declarados: unknown[],
): Promise<{ documentos: Declarado[]; falta: SinFicha | null }> {
  const ejercicio = ejercicioActual();
  const documentos: Declarado[] = [];
  let falta: SinFicha | null = null;
  for (const declarado of declarados.slice(0, MAXIMO_DE_DOCUMENTOS)) {
    // An entry may be null or not an object at all; the fallback lets it reach the check of its
    // form instead of throwing.
    const { numeroControl, codigoGeneracion } = (declarado ?? {}) as Record<string, unknown>;
    const numero = leerNumeroControl(numeroControl);
    const codigo = leerCodigoGeneracion(codigoGeneracion);
    if (!numero || !codigo) {
      documentos.push({
        numeroControl: String(numeroControl ?? ''),
        tipoDte: numero?.tipo ?? '',
        estado: 'invalido',
        mensaje: 'El número de control o el código de generación no tienen la forma de Hacienda.',
      });
      continue;
    }
    // Once falta is set, later entries skip the call and take the same reason. If the second of
    // three fails, the first keeps its judgement and the other two get 'sin_consulta'. Malformed
    // entries are still told apart, as their check comes earlier.
    const hallado: Awaited<ReturnType<typeof consultar>> =
      falta === null
        ? await consultar({
            companyId: negocio.id,
            nit: negocio.nit,
            ambiente: negocio.ambiente!,
            tipo: numero.tipo,
            codigoGeneracion: codigo,
          })
        : { falta };
    if ('falta' in hallado) falta = hallado.falta;
    documentos.push({
      numeroControl: numero.texto,
      tipoDte: numero.tipo,
      segmento: numero.segmento,
      consecutivo: numero.consecutivo,
      ...('falta' in hallado
        ? { estado: 'sin_consulta', mensaje: 'Todavía no le pudimos preguntar a Hacienda por él.' }
        : juzgar(numero.texto, hallado.sellado, ejercicio)),
    });
  }
  return { documentos, falta };
}

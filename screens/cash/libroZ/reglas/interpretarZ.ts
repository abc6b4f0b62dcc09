/** What a printed tape says, and whether it is a day's Z report at all. */
import { cifrasDeLaCinta, normalizar } from './cifrasDeLaCinta';
import { juzgarValores } from './juzgarValores';

/**
 * The order decides, since the first match wins. "GRAN TOTAL Z" also fits the z pattern, so the
 * monthly one is tried before it, and an X heading outweighs a Z found elsewhere on the tape.
 */
const REPORTES = [
  ['gran_total_z', /\bGRAN\s+TOTAL\s*Z\b|\bTOTAL\s+Z\s+MENSUAL\b|\bZ\s+MENSUAL\b/],
  ['x', /\b(?:TOTAL|CORTE|REPORTE|LECTURA|CIERRE)\s*X\b/],
  ['z', /\b(?:TOTAL|CORTE|REPORTE|CIERRE)\s*Z\b|\bREPORTE DE VENTAS TOTALES\b/],
] as const;

const tipoDeReporte = (texto: string) =>
  REPORTES.find(([, forma]) => forma.test(texto))?.[0] ?? null;

const NO_ES_DE_UN_DIA = {
  x: 'Esto es una lectura PARCIAL (total X), no el cierre del día. El Art. 47 del Reglamento las distingue: la X se lee a media jornada, no cierra nada y el contador sigue corriendo. Declararla dejaría fuera el resto del día. Necesitas el total Z, el que se imprime al cerrar.',
  gran_total_z:
    'Esto es el Gran Total Z: el acumulado del MES (Art. 48 del Reglamento), no el de un día. Declararlo como una jornada metería el mes entero en 24 horas. El libro se arma con los cortes Z diarios.',
  z: null,
};

/** Control numbers, whole and short, generation codes, and once the words around a seal. */
const MARCAS_DE_DTE = [
  /DTE-\d{2}-[MBSP]\d{3}P\d{3}-\d{15}/g,
  /\bDTE-\d{2}-\d{4,}/g,
  /\b[0-9A-F]{8}-[0-9A-F]{4}-[0-9A-F]{4}-[0-9A-F]{4}-[0-9A-F]{12}\b/g,
  /\b(?:SELLO DE RECEP|CODIGO DE GENERACION|SELLO RECIBIDO)/,
];

/**
 * The patterns with the g flag count each occurrence. The last one lacks it and adds at most 1,
 * however many of its words appear; a capturing group there would lengthen the match and raise the
 * count.
 */
const marcasDeDte = (texto: string): number =>
  MARCAS_DE_DTE.reduce((marcas, forma) => marcas + (texto.match(forma)?.length ?? 0), 0);

const SOLO_DTE =
  'Esta cinta declara Documentos Tributarios Electrónicos, no tiquetes de caja registradora. El Ministerio de Hacienda ya los tiene: no hay Control Interno que informar por este día.';
const TIQUETES_Y_DTE =
  'Esta cinta trae tiquetes Y documentos electrónicos. Los electrónicos ya están en Hacienda; declararlos otra vez los informaría dos veces. Confirma que el rango que vas a declarar es el de los TIQUETES.';

/**
 * A figure counts as absent when it is null, so a printed 0 satisfies the list. The second text is
 * what the person gets to read.
 */
const OBLIGATORIAS = [
  ['docDel', 'el primer tiquete del día'],
  ['docAl', 'el último tiquete del día'],
  ['cantidad', 'cuántos tiquetes se emitieron'],
  ['ventaGravada', 'la venta gravada'],
] as const;

export type LecturaZ = ReturnType<typeof interpretarZ>;

export function interpretarZ(cinta?: string | null, { hoy }: { hoy?: string } = {}) {
  const texto = normalizar(cinta ?? '');
  const cifras = cifrasDeLaCinta(texto);
  const juicio = juzgarValores(cifras, { fecha: cifras.fecha, hoy });
  // This is the same array that juicio holds, so the checks pushed below also reach the result
  // through the spread of juicio.
  const { comprobaciones } = juicio;
  const sinRango = cifras.docDel === null;

  const tipoReporte = tipoDeReporte(texto);
  // Null for a daily Z and for a tape without a known heading: an unrecognised heading alone does
  // not stop a tape from being verified.
  const otroReporte = tipoReporte && NO_ES_DE_UN_DIA[tipoReporte];
  if (otroReporte) comprobaciones.push({ nombre: 'reporte', cuadra: false, dice: otroReporte });
  const marcasDte = marcasDeDte(texto);
  // This check is pushed as failed, so a single mark is enough to keep the tape from being
  // verificado, even when its range and sums agree.
  if (marcasDte > 0)
    comprobaciones.push({
      nombre: 'dte',
      cuadra: false,
      dice: sinRango ? SOLO_DTE : TIQUETES_Y_DTE,
    });
  const faltantes = OBLIGATORIAS.filter(([cifra]) => cifras[cifra] === null).map(
    ([, nombre]) => nombre,
  );

  // The order matters. A partial or monthly report is named as such whatever its figures say, and
  // electronic documents without a range are recognised before the tape is called illegible.
  const veredicto = () => {
    if (otroReporte) return 'otro_reporte';
    if (sinRango && marcasDte > 0) return 'ya_es_dte';
    if (sinRango && cifras.ventaGravada === null) return 'ilegible';
    // When nothing is lacking, the range and the count are there, so at least the correlatividad
    // check has run and every() does not pass on an empty list.
    const entera = faltantes.length === 0 && comprobaciones.every(({ cuadra }) => cuadra);
    return entera ? 'verificado' : 'revisar';
  };
  return { ...cifras, ...juicio, marcasDte, tipoReporte, faltantes, veredicto: veredicto() };
}

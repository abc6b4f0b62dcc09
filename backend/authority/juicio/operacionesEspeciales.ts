/*
 * Judges an event that reports receipts by range or one by one, or voids receipts reported
 * earlier. Rules on the whole event come first, then each line is checked by itself and against
 * the lines already reported. That list starts with the earlier events and grows as lines are
 * checked, so a line is also held against those before it in its own event.
 */
import { declaracionesDe } from '../memoria';
import { diaDe } from './calendario';
import { type Json, type Objecion, objecion, type Revision } from './Revision';

/** CAT-023. */
const SIMPLIFICADA = '02';

const no = (linea: Json, campo: string, texto: string) =>
  objecion(`cuerpoDocumento.${linea.numItem}.${campo}`, texto);

/**
 * Reads the digits at the end: "A-0012" gives 12. Null, or text that doesn't end in digits, gives
 * NaN, which fails every comparison.
 */
const numero = (texto: string | null) => Number(texto?.match(/\d+$/)?.[0]);
const rangoDe = (linea: Json) => [numero(linea.docDel), numero(linea.docAl)] as const;

function seCruzan(una: Json, otra: Json): boolean {
  const [[del, al], [otroDel, otroAl]] = [rangoDe(una), rangoDe(otra)];
  // Both ends count: 1 to 10 crosses 10 to 20 but not 11 to 20. Lines without a range give NaN and
  // so don't cross.
  return una.tipoDocumento === otra.tipoDocumento && del <= otroAl && otroDel <= al;
}

function* revisarLinea(linea: Json) {
  const { tipoDocumento, docDel, docAl, cantidad } = linea;
  if (docDel === null && docAl === null) {
    if (tipoDocumento === SIMPLIFICADA)
      yield no(linea, 'docDel', 'LAS FACTURAS SIMPLIFICADAS SE INFORMAN POR RANGO');
    if (cantidad !== 1) yield no(linea, 'cantidad', 'DEBE SER 1 CUANDO NO HAY RANGO');
    return;
  }
  const [del, al] = rangoDe(linea);
  // From 1 to 10 there is room for 10. The negated form also refuses a range with an unreadable
  // end, where the comparison with NaN is false.
  if (!(cantidad <= al - del + 1)) yield no(linea, 'cantidad', 'NO CABE EN EL RANGO');
  for (const campo of ['numDocumento', 'fechaEmision'])
    if (linea[campo] !== null) yield no(linea, campo, 'DEBE SER NULL CUANDO HAY RANGO');
}

/** Voids receipts that the named event told of, each of them once. */
function* revisarAnulada(
  linea: Json,
  anteriores: Json[],
  lineas: Json[],
): Generator<Objecion, void, void> {
  const referencia = linea.codigoGeneracionRef;
  // Lines that are themselves voidings don't count as reported receipts, nor do those of another
  // type.
  const activas: Json[] = (
    anteriores.find((evento) => evento.identificacion.codigoGeneracion === referencia)
      ?.cuerpoDocumento ?? []
  ).filter((otra: Json) => !otra.codigoGeneracionRef && otra.tipoDocumento === linea.tipoDocumento);
  if (activas.length === 0)
    return yield no(linea, 'codigoGeneracionRef', 'NO EXISTE UN EVENTO VIGENTE CON ESE VALOR');
  if (linea.docDel === null) return;
  const informado = (n: number) => activas.map(rangoDe).some(([del, al]) => del <= n && n <= al);
  if (!rangoDe(linea).every(informado))
    yield no(linea, 'docDel', 'NO FUE INFORMADO EN EL EVENTO DE REFERENCIA');
  if (lineas.some((otra) => otra.codigoGeneracionRef === referencia && seCruzan(linea, otra)))
    yield no(linea, 'docDel', 'YA FUE INFORMADO COMO ANULADO');
}

/** X. */
export const revisarOperacionesEspeciales: Revision = async function* (tx, de, evento) {
  const cuerpo: Json[] = evento.cuerpoDocumento;
  if (evento.identificacion.fecEmi > diaDe())
    yield objecion('identificacion.fecEmi', 'ES POSTERIOR A LA FECHA DE TRANSMISIÓN');
  // The classes passed in use "!" to become true or false; raw values would make each different
  // number a class of its own.
  const mezcla = (clase: (linea: Json) => unknown) => new Set(cuerpo.map(clase)).size > 1;
  if (mezcla((linea) => !linea.codigoGeneracionRef))
    yield objecion('cuerpoDocumento', 'LOS DOCUMENTOS ANULADOS VAN EN UN EVENTO APARTE');
  if (mezcla((linea) => !linea.docDel))
    yield objecion('cuerpoDocumento', 'SE INFORMA POR RANGOS O UNO A UNO, NO DE LAS DOS FORMAS');

  const anteriores = await declaracionesDe(tx, de);
  // flatMap makes a new list, so adding to it leaves the earlier events unchanged.
  const informadas: Json[] = anteriores.flatMap(({ cuerpoDocumento }) => cuerpoDocumento);
  for (const linea of cuerpo) {
    yield* revisarLinea(linea);
    if (linea.codigoGeneracionRef) yield* revisarAnulada(linea, anteriores, informadas);
    // Each register counts its own tickets, and the event doesn't say which one printed them.
    else if (
      linea.tipoDocumento === SIMPLIFICADA &&
      informadas.some((otra) => !otra.codigoGeneracionRef && seCruzan(linea, otra))
    )
      yield no(linea, 'docDel', 'YA FUE INFORMADO EN OTRO EVENTO');
    // Added after its checks, or the line would cross itself.
    informadas.push(linea);
  }
};

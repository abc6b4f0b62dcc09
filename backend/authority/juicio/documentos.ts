/*
 * Judges what a document says of its parties and of other documents, and leaves its own sums to
 * the accounts. revisarDocumento is the way in: it runs the rules for every type first and then
 * those of the document's own type, passing on each objection as it comes. Related electronic
 * documents are fetched from memory and compared field by field, and a credit note is also weighed
 * against the earlier notes on the same sale. Nothing is stored here.
 */
import { type Recordado, recordar, relacionadosCon } from '../memoria';
import { revisarDiferido } from './contingencia';
import { ESPECIFICOS, VENTAS } from './cuentas';
import { HOLGURA, IVA, sumaDe, valorDeTributos } from './holgura';
import { revisarLiquidados } from './liquidacion';
import {
  estaVigente,
  hayRepetidos,
  type Json,
  mandanteDe,
  numeroDe,
  objecion,
  type Revision,
  tipoDe,
} from './Revision';

const ELECTRONICO = 2;
/**
 * Capitals only: the same code in lower case is refused.
 */
const CODIGO_DE_GENERACION = /^[0-9A-F]{8}(-[0-9A-F]{4}){3}-[0-9A-F]{12}$/;

/** XV: the types that each type may name. */
const PUEDE_RELACIONAR: Record<string, string[]> = {
  '01': ['04', '08', '09'],
  '03': ['04', '08', '09'],
  '04': ['01', '03', '11'],
  '05': ['03', '07'],
  '06': ['03', '07'],
  '11': ['04'],
};

/** A note about several documents doesn't say which of them a tribute is given back of. */
const tributosDe = (nota: Json, codigos: string[]): number =>
  nota.documentoRelacionado.length > 1 ? 0 : valorDeTributos(nota.resumen.tributos, codigos);

/** What the lines of a note about one document come to, VAT and tributes included. */
function ajusteA(codigo: string, nota: Json): number {
  // A note may cover several documents, so only the lines that name this one count. Its prices are
  // net: a taxed line of 100 gives back 113, plus the tributes when the note is about this
  // document alone.
  const suyas = nota.cuerpoDocumento.filter((linea: Json) => linea.numeroDocumento === codigo);
  return (
    sumaDe(suyas, ...VENTAS) + sumaDe(suyas, 'ventaGravada') * IVA + tributosDe(nota, ESPECIFICOS)
  );
}

/** All credit notes together give back no more than was charged, of each tribute too, debit notes included. */
function* revisarSaldo(nota: Json, { codigo_generacion, documento }: Recordado, otros: Json[]) {
  // What is related to the sale may be of other types, which don't change its balance.
  const notas = [nota, ...otros].filter((otro) => ['05', '06'].includes(tipoDe(otro)!));
  // Credit notes add and debit notes subtract. On a sale of 113 with an earlier credit of 60 and a
  // debit of 10, a new credit of 70 makes 60 - 10 + 70 = 120, which is too much. The tolerance
  // grows with the number of notes.
  const supera = (cobrado: number, acredita: (una: Json) => number) =>
    notas.reduce((total, una) => total + acredita(una) * (tipoDe(una) === '05' ? 1 : -1), 0) >
    // Each of them rounded its own VAT.
    cobrado + HOLGURA * (notas.length + 1);
  const { montoTotalOperacion, tributos } = documento.resumen;
  if (supera(montoTotalOperacion, (una) => ajusteA(codigo_generacion, una)))
    yield objecion('resumen.montoTotalOperacion', 'SUPERA EL VALOR DEL DOCUMENTO RELACIONADO');
  for (const codigo of ESPECIFICOS)
    if (supera(valorDeTributos(tributos, [codigo]), (una) => tributosDe(una, [codigo])))
      yield objecion(`resumen.tributos.${codigo}`, 'SUPERA EL DEL DOCUMENTO RELACIONADO');
}

/**
 * Nine digits or fourteen, without hyphens.
 */
const NIT = /^(\d{9}|\d{14})$/;
const LARGOS: Record<string, RegExp> = { '36': NIT, '13': /^\d{9}$/ };

function* revisarPartes({ emisor, receptor, ventaTercero }: Json) {
  if (receptor?.nit && !NIT.test(receptor.nit))
    yield objecion('receptor.nit', 'NO TIENE LA FORMA DE UN NIT');
  // Compared with false on purpose: a type of document that has no pattern gives undefined and
  // passes, as does a missing receptor.
  if (LARGOS[receptor?.tipoDocumento]?.test(receptor.numDocumento) === false)
    yield objecion('receptor.numDocumento', 'NO TIENE LA FORMA DE SU TIPO DE DOCUMENTO');
  if (!ventaTercero) return;
  if (ventaTercero.nit === emisor.nit) yield objecion('ventaTercero.nit', 'ES EL DEL EMISOR');
  // XVII.
  for (const campo of ['nit', 'codDomiciliado'])
    if (!ventaTercero[campo]) yield objecion(`ventaTercero.${campo}`, 'ES REQUERIDO');
}

/**
 * Looks first at the list by itself and against the lines, which needs no memory, and then at each
 * electronic document as it was stored.
 */
const revisarRelacionados: Revision = async function* (tx, de, documento) {
  const relacionados: Json[] = documento.documentoRelacionado ?? [];
  const tipo = tipoDe(documento)!;
  const no = (campo: string, texto: string) => objecion(`documentoRelacionado.${campo}`, texto);
  const numeros = relacionados.map(({ numeroDocumento }) => numeroDocumento);
  const tipos = new Set(relacionados.map(({ tipoDocumento }) => tipoDocumento));
  if (tipos.size > 1) yield no('tipoDocumento', 'TODOS DEBEN SER DEL MISMO TIPO');
  // A type without an entry in the table may name no document at all, because the missing list
  // also counts as a refusal.
  if ([...tipos].some((suyo) => !PUEDE_RELACIONAR[tipo]?.includes(suyo)))
    yield no('tipoDocumento', 'NO SE PUEDE RELACIONAR CON ESTE TIPO DE DOCUMENTO');
  if (hayRepetidos(numeros)) yield no('numeroDocumento', 'ESTÁ REPETIDO');
  const esNota = tipo === '05' || tipo === '06';
  // In a note each line must name a listed document. The check after it goes the other way and for
  // every type: with A and B listed and all lines naming A, it is B that is objected to.
  if (esNota && documento.cuerpoDocumento.some((l: Json) => !numeros.includes(l.numeroDocumento)))
    yield objecion('cuerpoDocumento.numeroDocumento', 'NO ESTÁ ENTRE LOS DOCUMENTOS RELACIONADOS');

  if (numeros.some((n) => !documento.cuerpoDocumento.some((l: Json) => l.numeroDocumento === n)))
    yield no('numeroDocumento', 'NINGÚN ÍTEM DEL CUERPO DEL DOCUMENTO LO DETALLA');

  // Dates written as "YYYY-MM-DD" sort as text in order of time; the same day is allowed.
  if (relacionados.some(({ fechaEmision }) => fechaEmision > documento.identificacion.fecEmi))
    yield no('fechaEmision', 'ES POSTERIOR A LA DEL DOCUMENTO');

  // Of a document on paper nothing is known.
  for (const relacionado of relacionados.filter((uno) => uno.tipoGeneracion === ELECTRONICO)) {
    const recordado = await recordar(tx, de, relacionado.numeroDocumento);
    if (!estaVigente(recordado)) {
      yield no('numeroDocumento', 'NO EXISTE UN DOCUMENTO VIGENTE CON ESE VALOR');
      // Without a stored document there is nothing to compare, but the other related ones are
      // still judged.
      continue;
    }
    const { identificacion, receptor } = recordado.documento;
    if (identificacion.tipoDte !== relacionado.tipoDocumento)
      yield no('tipoDocumento', 'NO ES EL DEL DOCUMENTO');
    if (identificacion.fecEmi !== relacionado.fechaEmision)
      yield no('fechaEmision', 'NO ES LA DEL DOCUMENTO');
    // Skipped when the stored document names no receptor.
    if (receptor && numeroDe(receptor) !== numeroDe(documento.receptor))
      yield objecion('receptor.numDocumento', 'NO ES EL DEL DOCUMENTO RELACIONADO');
    if (esNota && mandanteDe(documento) !== mandanteDe(recordado.documento))
      yield objecion('ventaTercero.nit', 'NO ES EL DEL DOCUMENTO RELACIONADO');
    // Only a credit note on a "03" can give back too much. A debit note raises what may be given
    // back, so it needs no check of its own.
    if (tipo !== '05' || identificacion.tipoDte !== '03') continue;
    const otros = await relacionadosCon(tx, de, relacionado.numeroDocumento);
    yield* revisarSaldo(documento, recordado, otros);
  }
};

/** Retentions and liquidations list other people's documents too: only their form can be judged. */
function* revisarListados({ cuerpoDocumento, identificacion }: Json) {
  for (const { numItem, tipoGeneracion, numeroDocumento, fechaEmision } of cuerpoDocumento) {
    if (tipoGeneracion === ELECTRONICO && !CODIGO_DE_GENERACION.test(numeroDocumento))
      yield objecion(`cuerpoDocumento.${numItem}.numeroDocumento`, 'NO ES UN CÓDIGO DE GENERACIÓN');
    if (fechaEmision > identificacion.fecEmi)
      yield objecion(`cuerpoDocumento.${numItem}.fechaEmision`, 'ES POSTERIOR A LA DEL DOCUMENTO');
  }
}

/**
 * The body of this type is a single section and not a list of lines, so its fields are read
 * directly. A period of one day passes.
 */
function* revisarPeriodo({ cuerpoDocumento: cuerpo }: Json) {
  if (cuerpo.periodoLiquidacionFechaFin < cuerpo.periodoLiquidacionFechaInicio)
    yield objecion('cuerpoDocumento.periodoLiquidacionFechaFin', 'ES ANTERIOR AL INICIO');
}

/** CAT-021. */
const DEL_EMISOR = 1;
const DEL_RECEPTOR = 2;

/** XVI: a donation names the donee's resolution. */
function* revisarDonacion({ otrosDocumentos }: Json) {
  // Codes 1 and 2 are admitted, anything higher is not. A missing list passes here and is caught
  // by the next check.
  if (otrosDocumentos?.some((uno: Json) => uno.codDocAsociado > DEL_RECEPTOR))
    yield objecion('otrosDocumentos.codDocAsociado', 'NO APLICA A UNA DONACIÓN');
  // One entry must have both the issuer's code and a detail that isn't empty.
  if (
    !otrosDocumentos?.some((uno: Json) => uno.codDocAsociado === DEL_EMISOR && uno.detalleDocumento)
  )
    yield objecion('otrosDocumentos.codDocAsociado', 'FALTA LA RESOLUCIÓN DEL DONATARIO');
}

export const revisarDocumento: Revision = async function* (tx, de, documento) {
  // An early return in one rule ends only that rule, so the document still goes through the rest
  // and gets all its objections at once.
  yield* revisarDiferido(tx, de, documento);
  yield* revisarPartes(documento);
  yield* revisarRelacionados(tx, de, documento);
  // A "08" is judged twice: here by the form of what it lists, and at the end by
  // revisarLiquidados, which also gets the memory.
  if (['07', '08'].includes(tipoDe(documento)!)) yield* revisarListados(documento);
  if (tipoDe(documento) === '09') yield* revisarPeriodo(documento);
  if (tipoDe(documento) === '15') yield* revisarDonacion(documento);
  if (tipoDe(documento) === '08') yield* revisarLiquidados(tx, de, documento);
};

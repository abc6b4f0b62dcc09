/*
 * Judges a return event against the facturas it names and against what accepted returns have
 * already taken from them. The exported check first passes on whatever revisarDiferido yields,
 * then tests the event's own list of documents, and then goes through it one by one, from standing
 * and type to dates, parties and amounts. Objections are yielded singly, so one event can gather
 * several. No balance is stored: what is left of a factura is summed afresh from the remembered
 * events.
 */
import { type Recordado, recordar, relacionadosCon } from '../memoria';
import { diaDe, masDias } from './calendario';
import { revisarDiferido } from './contingencia';
import { ESPECIFICOS, VENTAS } from './cuentas';
import { sumaDe, valorDeTributos } from './holgura';
import { esFactura, plazoDeFactura } from './plazos';
import {
  estaVigente,
  hayRepetidos,
  type Json,
  numeroDe,
  objecion,
  type Revision,
  tipoDe,
} from './Revision';

const no = (campo: string, texto: string) => objecion(`documentoRelacionado.${campo}`, texto);

function* revisarFechas({ identificacion }: Json, { documento, recibido_en }: Recordado) {
  const { fecEmi } = documento.identificacion;
  const hoy = diaDe();
  // The term runs from the day the factura was received, not from its own date. The last day still
  // counts, as only a later one is refused.
  if (hoy > plazoDeFactura(documento, diaDe(recibido_en)))
    yield no('fechaEmision', 'EL PLAZO PARA EL RETORNO VENCIÓ');
  // Only a factura that is dated ahead has its return dated ahead too.
  const ultimas = [plazoDeFactura(documento, fecEmi), masDias(hoy, 5), [fecEmi, hoy].sort()[1]!];
  // All three upper limits must hold, so the earliest decides. With a factura of the 10th and
  // today the 12th, they are some months ahead, the 17th and the 12th: an event dated the 13th is
  // refused. Were the factura dated the 14th, the event could carry the 14th too.
  if (identificacion.fecEmi < fecEmi || ultimas.some((ultima) => identificacion.fecEmi > ultima))
    yield objecion(
      'identificacion.fecEmi',
      'NO CORRESPONDE A LA FECHA DE GENERACIÓN DEL DOCUMENTO',
    );
}

/** Who bought, on whose account, and under which customs terms: as the factura said it. */
function* revisarPartes(evento: Json, { emisor, receptor, ventaTercero }: Json) {
  const pares: [campo: string, dicho: unknown, suyo: unknown][] = [
    ['documento.numDocumento', numeroDe(evento.documento), numeroDe(receptor)],
    ['documento.codPais', evento.documento?.codPais, receptor?.codPais],
    ['ventaTercero.nit', evento.ventaTercero?.nit, ventaTercero?.nit],
    ['emisor.recintoFiscal', evento.emisor.recintoFiscal, emisor.recintoFiscal],
    ['emisor.regimen', evento.emisor.regimen, emisor.regimen],
    ['emisor.tipoItemExpor', evento.emisor.tipoItemExpor, emisor.tipoItemExpor],
  ];
  // Null and a missing member count as equal, so a factura without ventaTercero agrees with an
  // event that leaves it out or sends null. A value on one side alone is an objection.
  for (const [campo, dicho, suyo] of pares)
    if ((dicho ?? null) !== (suyo ?? null))
      yield objecion(campo, 'NO ES EL DEL DOCUMENTO RELACIONADO');
}

/** What returns have taken of a document, by the columns of their lines. */
const retornadoDe = (codigo: string, eventos: Json[], ...columnas: string[]): number =>
  sumaDe(
    eventos
      .flatMap(({ cuerpoDocumento }) => cuerpoDocumento)
      .filter(({ codigoGeneracion }) => codigoGeneracion === codigo),
    ...columnas,
  );

/** An event about several documents doesn't say which of them a tribute is given back of. */
const tributosDe = (eventos: Json[]): number =>
  eventos.reduce(
    (suma, { documentoRelacionado, resumen }) =>
      suma + (documentoRelacionado.length > 1 ? 0 : valorDeTributos(resumen.tributos, ESPECIFICOS)),
    0,
  );

/**
 * The column to sum over the return lines, and the total in the factura's resumen that bounds it.
 */
const CLASES = [
  ['ventaGravada', 'totalGravada'],
  ['ventaExenta', 'totalExenta'],
] as const;

/** XI. */
export const revisarRetorno: Revision = async function* (tx, de, evento) {
  yield* revisarDiferido(tx, de, evento);
  const relacionados: Json[] = evento.documentoRelacionado;
  const codigos = relacionados.map(({ codigoGeneracion }) => codigoGeneracion);
  if (hayRepetidos(codigos)) yield no('codigoGeneracion', 'ESTÁ REPETIDO');
  if (new Set(relacionados.map(({ tipoDocumento }) => tipoDocumento)).size > 1)
    yield no('tipoDocumento', 'TODOS DEBEN SER DEL MISMO TIPO');
  // The sums below pick lines by code, so a line with an unlisted code would count against no
  // factura.
  if (evento.cuerpoDocumento.some((linea: Json) => !codigos.includes(linea.codigoGeneracion)))
    yield objecion('cuerpoDocumento.codigoGeneracion', 'NO ESTÁ ENTRE LOS DOCUMENTOS RELACIONADOS');

  for (const { codigoGeneracion, tipoDocumento, fechaEmision } of relacionados) {
    const recordado = await recordar(tx, de, codigoGeneracion);
    // `return yield` hands out the objection and ends the whole check: there is nothing to compare
    // with, and later documents in the list are not looked at.
    if (!estaVigente(recordado))
      return yield no('codigoGeneracion', 'NO EXISTE UN DOCUMENTO VIGENTE');
    const { documento } = recordado;
    if (!esFactura(documento)) return yield no('tipoDocumento', 'NO ADMITE EVENTO DE RETORNO');
    if (tipoDocumento !== tipoDe(documento)) yield no('tipoDocumento', 'NO ES EL DEL DOCUMENTO');
    if (fechaEmision !== documento.identificacion.fecEmi)
      yield no('fechaEmision', 'NO ES LA DEL DOCUMENTO');
    yield* revisarFechas(evento, recordado);
    yield* revisarPartes(evento, documento);
    const anteriores = await relacionadosCon(tx, de, codigoGeneracion);
    // The event being judged is not among the accepted ones yet, so it is added by hand. Other
    // kinds of event that name the factura take nothing from it here.
    const retornos = [evento, ...anteriores].filter((uno) => tipoDe(uno) === '18');
    const { montoTotalOperacion, subTotal } = documento.resumen;
    // For a factura of 100.00 with 80.00 already returned, 20.00 more leaves 0 and passes; 20.01
    // leaves 0.01 and is refused. Half a cent of slack absorbs what floating-point sums leave
    // over.
    const sobra =
      retornadoDe(codigoGeneracion, retornos, ...VENTAS, 'compra', 'seguro', 'flete') +
      tributosDe(retornos) -
      (montoTotalOperacion ?? subTotal);
    if (sobra > 0.005)
      yield objecion('resumen.montoTotalOperacion', 'SUPERA EL VALOR DEL DOCUMENTO');
    // With 60.00 in totalGravada and 40.00 in totalExenta, a return of 70.00 in ventaGravada fails
    // here although it is below the whole value. For other types the list is empty.
    for (const [columna, total] of tipoDocumento === '01' ? CLASES : [])
      if (retornadoDe(codigoGeneracion, retornos, columna) - documento.resumen[total] > 0.005)
        yield objecion(`resumen.${total}`, 'SUPERA EL DEL DOCUMENTO');
  }
};

import { type Recordado, recordar, relacionadosCon } from '../memoria';
import { revisarDiferido } from './contingencia';
import { VENTAS } from './cuentas';
import { HOLGURA, IVA, sumaDe } from './holgura';
import {
  estaVigente,
  hayRepetidos,
  type Json,
  numeroDe,
  objecion,
  type Revision,
  tipoDe,
} from './Revision';

const ELECTRONICO = 2;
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

/** What the lines of a note about one document come to, VAT included. */
function ajusteA(codigo: string, nota: Json): number {
  const suyas = nota.cuerpoDocumento.filter((linea: Json) => linea.numeroDocumento === codigo);
  return sumaDe(suyas, ...VENTAS) + sumaDe(suyas, 'ventaGravada') * IVA;
}

/** All credit notes together give back no more than was charged, debit notes included. */
function excede(nota: Json, { codigo_generacion: codigo, documento }: Recordado, otros: Json[]) {
  const notas = [nota, ...otros].filter((otro) => ['05', '06'].includes(tipoDe(otro)!));
  const acreditado = notas.reduce(
    (total, una) => total + ajusteA(codigo, una) * (tipoDe(una) === '05' ? 1 : -1),
    0,
  );
  // Each of them rounded its own VAT.
  return acreditado > documento.resumen.montoTotalOperacion + HOLGURA * (notas.length + 1);
}

const revisarRelacionados: Revision = async function* (tx, de, documento) {
  const relacionados: Json[] = documento.documentoRelacionado ?? [];
  const tipo = tipoDe(documento)!;
  const no = (campo: string, texto: string) => objecion(`documentoRelacionado.${campo}`, texto);
  const numeros = relacionados.map(({ numeroDocumento }) => numeroDocumento);
  const tipos = new Set(relacionados.map(({ tipoDocumento }) => tipoDocumento));
  if (tipos.size > 1) yield no('tipoDocumento', 'TODOS DEBEN SER DEL MISMO TIPO');
  if ([...tipos].some((suyo) => !PUEDE_RELACIONAR[tipo]?.includes(suyo)))
    yield no('tipoDocumento', 'NO SE PUEDE RELACIONAR CON ESTE TIPO DE DOCUMENTO');
  if (hayRepetidos(numeros)) yield no('numeroDocumento', 'ESTÁ REPETIDO');
  const esNota = tipo === '05' || tipo === '06';
  if (esNota && documento.cuerpoDocumento.some((l: Json) => !numeros.includes(l.numeroDocumento)))
    yield objecion('cuerpoDocumento.numeroDocumento', 'NO ESTÁ ENTRE LOS DOCUMENTOS RELACIONADOS');

  // Of a document on paper nothing is known.
  for (const relacionado of relacionados.filter((uno) => uno.tipoGeneracion === ELECTRONICO)) {
    const recordado = await recordar(tx, de, relacionado.numeroDocumento);
    if (!estaVigente(recordado)) {
      yield no('numeroDocumento', 'NO EXISTE UN DOCUMENTO VIGENTE CON ESE VALOR');
      continue;
    }
    const { identificacion, receptor } = recordado.documento;
    if (identificacion.tipoDte !== relacionado.tipoDocumento)
      yield no('tipoDocumento', 'NO ES EL DEL DOCUMENTO');
    if (identificacion.fecEmi !== relacionado.fechaEmision)
      yield no('fechaEmision', 'NO ES LA DEL DOCUMENTO');
    if (receptor && numeroDe(receptor) !== numeroDe(documento.receptor))
      yield objecion('receptor.numDocumento', 'NO ES EL DEL DOCUMENTO RELACIONADO');
    if (tipo !== '05' || identificacion.tipoDte !== '03') continue;
    const otros = await relacionadosCon(tx, de, relacionado.numeroDocumento);
    if (excede(documento, recordado, otros))
      yield objecion('resumen.montoTotalOperacion', 'SUPERA EL VALOR DEL DOCUMENTO RELACIONADO');
  }
};

/** Retentions and liquidations list other people's documents too: only their form can be judged. */
function* revisarListados({ cuerpoDocumento }: Json) {
  for (const { numItem, tipoGeneracion, numeroDocumento } of cuerpoDocumento)
    if (tipoGeneracion === ELECTRONICO && !CODIGO_DE_GENERACION.test(numeroDocumento))
      yield objecion(`cuerpoDocumento.${numItem}.numeroDocumento`, 'NO ES UN CÓDIGO DE GENERACIÓN');
}

export const revisarDocumento: Revision = async function* (tx, de, documento) {
  yield* revisarDiferido(tx, de, documento);
  yield* revisarRelacionados(tx, de, documento);
  if (['07', '08'].includes(tipoDe(documento)!)) yield* revisarListados(documento);
};

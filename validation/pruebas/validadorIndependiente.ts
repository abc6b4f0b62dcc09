import Ajv, { type ValidateFunction } from 'ajv';
import conFormatos from 'ajv-formats';
import { esquemaDe } from '@/validation/esquemasOficiales';

/** Ajv, set up as the authority's schemas mean it: a second opinion for tests and measurements. */
const ajv = new Ajv({ strict: false, allErrors: true, unicodeRegExp: false });
conFormatos(ajv, ['date']);
// Ajv divides doubles and so refuses 0.07 as a multiple of 0.01; this one counts in whole decimals.
ajv.removeKeyword('multipleOf');
ajv.addKeyword({
  keyword: 'multipleOf',
  type: 'number',
  schemaType: 'number',
  validate: (divisor: number, valor: number) => {
    const escala = Math.max(decimales(divisor), decimales(valor));
    return enteroDe(valor, escala) % enteroDe(divisor, escala) === 0n;
  },
});

function partes(numero: number): [cifras: string, punto: number] {
  const [mantisa, exponente = '0'] = String(numero).split('e') as [string, string?];
  const [entera, fraccion = ''] = mantisa.split('.') as [string, string?];
  return [entera + fraccion, fraccion.length - Number(exponente)];
}
const decimales = (numero: number) => Math.max(0, partes(numero)[1]);
function enteroDe(numero: number, escala: number): bigint {
  const [cifras, punto] = partes(numero);
  return BigInt(cifras) * 10n ** BigInt(escala - punto);
}

const compilados = new Map<string, ValidateFunction>();

export function validadorIndependiente(clave: string): ValidateFunction {
  let validador = compilados.get(clave);
  if (!validador) {
    validador = ajv.compile(esquemaDe(clave)!);
    compilados.set(clave, validador);
  }
  return validador;
}

/** What the second opinion objects to; an empty list for a good document. */
export function objecionesIndependientes(clave: string, documento: unknown): string[] {
  // As it will travel: what JSON drops or changes counts as dropped or changed.
  const recibido = JSON.parse(JSON.stringify(documento));
  const validar = validadorIndependiente(clave);
  return validar(recibido)
    ? []
    : (validar.errors ?? []).map((error) => `${error.instancePath} ${error.message}`);
}

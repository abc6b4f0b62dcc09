/**
 * Checks a document against a JSON Schema (draft-07, the part of it that the tax authority uses).
 * Compiled validators generate code, which the phone's engine refuses; here each schema is read
 * once into plain rules and those are walked.
 */

export type ClaseDeObservacion = 'requerido' | 'sobra' | 'valor' | 'formato' | 'desconocida';

/**
 * Faults are recorded with an empty path, which grows from the inside out as the walk returns; it
 * is complete only once `verificar` has added the "#".
 */
export interface Observacion {
  /** "#", then "/" and a member name or an index for each step down. */
  ruta: string;
  clase: ClaseDeObservacion;
  /** The member that is missing or too much; `ruta` is then its record. */
  campo?: string;
  /**
   * Absent for a missing or extra member, where `campo` says enough.
   */
  detalle?: string;
}

export type Esquema = Readonly<Record<string, unknown>>;

/**
 * Any other keyword is reported as "desconocida" instead of being passed over. A name added here
 * must also be handled in `leerRegla` and `revisar`, or a schema that uses it would go unenforced
 * without notice.
 */
const CONOCIDAS = new Set(
  (
    '$schema $id title description definitions default examples type const enum format pattern ' +
    'minLength maxLength minimum maximum exclusiveMinimum exclusiveMaximum multipleOf properties ' +
    'required additionalProperties items minItems maxItems uniqueItems oneOf allOf anyOf if then else not'
  ).split(' '),
);

// What a value is, as bits, so that a type check is one comparison.
const NULO = 1;
const TEXTO = 2;
const LOGICO = 4;
const NUMERO = 8;
const ENTERO = 16;
const LISTA = 32;
const REGISTRO = 64;
/**
 * All seven bits together. It stands in for a type name that `BITS` lacks, which then accepts
 * every JSON kind.
 */
const TODO = 127;
const BITS = new Map([
  ['null', NULO],
  ['string', TEXTO],
  ['boolean', LOGICO],
  ['number', NUMERO],
  ['integer', ENTERO],
  ['array', LISTA],
  ['object', REGISTRO],
]);

/**
 * One schema node with its defaults filled in. Absent lower limits become 0 or minus infinity and
 * absent upper ones infinity, so the checks can compare without asking whether a limit exists.
 */
interface Regla {
  desconocidas: string[];
  /** Accepted kinds; null when the schema names none. */
  tipos: number | null;
  nombresDeTipo: string;
  /**
   * Wrapped in a record so that a constant of null differs from having no constant.
   */
  constante: { valor: unknown } | null;
  enumeracion: unknown[] | null;
  minLength: number;
  maxLength: number;
  /**
   * Keeps the source text beside the compiled expression, for the message.
   */
  pattern: { texto: string; expresion: RegExp } | null;
  fecha: boolean;
  minimum: number;
  maximum: number;
  exclusiveMinimum: number;
  exclusiveMaximum: number;
  multipleOf: number | null;
  minItems: number;
  maxItems: number;
  uniqueItems: boolean;
  items: Regla | null;
  required: string[];
  properties: [nombre: string, regla: Regla | null][];
  /** The names a closed record may hold; null when it may hold any. */
  soloAdmite: Set<string> | null;
  allOf: (Regla | null)[];
  oneOf: (Regla | null)[] | null;
  anyOf: (Regla | null)[] | null;
  /**
   * Null when the schema has no `if`; a `then` or `else` on its own has no effect.
   */
  si: { prueba: Regla; entonces: Regla | null; siNo: Regla | null } | null;
  no: Regla | null;
}

const tienePropio = Object.prototype.hasOwnProperty;
const esRegistro = (v: unknown): v is Record<string, unknown> =>
  typeof v === 'object' && v !== null && !Array.isArray(v);
const numero = (v: unknown, siFalta: number) => (typeof v === 'number' ? v : siFalta);
const lista = (v: unknown): unknown[] | null => (Array.isArray(v) ? v : null);

function leerPattern(texto: unknown): Regla['pattern'] {
  if (typeof texto !== 'string') return null;
  try {
    // Without flags the expression keeps no position between calls, so one object can serve every
    // `test`.
    return { texto, expresion: new RegExp(texto) };
  } catch {
    // A text that RegExp refuses leaves the node without a pattern: "(" lets any text through.
    return null;
  }
}

/**
 * Reads a node and, through itself, all its subschemas. A node that is not a record gives null,
 * which `revisar` takes as no rule at all. The schema has to be a tree, since a node that
 * contained itself would never finish.
 */
function leerRegla(nodo: unknown): Regla | null {
  if (!esRegistro(nodo)) return null;
  // Own members only: a schema that names a member "constructor" must not find Object's.
  const de = (clave: string) => (tienePropio.call(nodo, clave) ? nodo[clave] : undefined);
  // A single type becomes a list of one, so both spellings take the same path: ["string", "null"]
  // gives bits 2 | 1 = 3 and the label "string | null".
  const nombres = (typeof de('type') === 'string' ? [de('type')] : lista(de('type'))) as
    | string[]
    | null;
  const propiedades = Object.entries(
    esRegistro(de('properties')) ? (de('properties') as object) : {},
  );
  const prueba = leerRegla(de('if'));
  return {
    desconocidas: Object.keys(nodo).filter((clave) => !CONOCIDAS.has(clave)),
    tipos: nombres?.reduce((bits, nombre) => bits | (BITS.get(nombre) ?? TODO), 0) ?? null,
    nombresDeTipo: nombres?.join(' | ') ?? '',
    constante: tienePropio.call(nodo, 'const') ? { valor: nodo.const } : null,
    enumeracion: lista(de('enum')),
    minLength: numero(de('minLength'), 0),
    maxLength: numero(de('maxLength'), Number.POSITIVE_INFINITY),
    pattern: leerPattern(de('pattern')),
    fecha: de('format') === 'date',
    minimum: numero(de('minimum'), Number.NEGATIVE_INFINITY),
    maximum: numero(de('maximum'), Number.POSITIVE_INFINITY),
    exclusiveMinimum: numero(de('exclusiveMinimum'), Number.NEGATIVE_INFINITY),
    exclusiveMaximum: numero(de('exclusiveMaximum'), Number.POSITIVE_INFINITY),
    multipleOf: typeof de('multipleOf') === 'number' ? (de('multipleOf') as number) : null,
    minItems: numero(de('minItems'), 0),
    maxItems: numero(de('maxItems'), Number.POSITIVE_INFINITY),
    uniqueItems: de('uniqueItems') === true,
    items: leerRegla(de('items')),
    required: (lista(de('required')) ?? []) as string[],
    properties: propiedades.map(([nombre, hija]) => [nombre, leerRegla(hija)]),
    soloAdmite:
      de('additionalProperties') === false ? new Set(propiedades.map(([nombre]) => nombre)) : null,
    allOf: (lista(de('allOf')) ?? []).map(leerRegla),
    oneOf: lista(de('oneOf'))?.map(leerRegla) ?? null,
    anyOf: lista(de('anyOf'))?.map(leerRegla) ?? null,
    si: prueba && { prueba, entonces: leerRegla(de('then')), siNo: leerRegla(de('else')) },
    no: leerRegla(de('not')),
  };
}

// A schema is read when it is first used; changing it afterwards has no effect.
const leidas = new WeakMap<object, Regla | null>();

/**
 * The cache is keyed by the object itself: an equal copy is read again, and a schema built anew
 * for each call gains nothing from it.
 */
function reglaDe(esquema: unknown): Regla | null {
  if (!esRegistro(esquema)) return null;
  let regla = leidas.get(esquema);
  if (regla === undefined) {
    regla = leerRegla(esquema);
    leidas.set(esquema, regla);
  }
  return regla;
}

function bitsDe(valor: unknown): number {
  switch (typeof valor) {
    case 'string':
      return TEXTO;
    case 'number':
      // NaN and the infinities have no JSON form; 0 shares no bit with any type, so a typed rule
      // refuses them.
      if (!Number.isFinite(valor)) return 0;
      // A whole number carries both bits, so 5 (8 | 16 = 24) passes as "number" and as "integer",
      // while 1.5 (8) passes only as "number".
      return Number.isInteger(valor) ? NUMERO | ENTERO : NUMERO;
    case 'boolean':
      return LOGICO;
    case 'object':
      if (valor === null) return NULO;
      return Array.isArray(valor) ? LISTA : REGISTRO;
    default:
      return 0;
  }
}

function nombreDeClase(valor: unknown): string {
  if (valor === null) return 'null';
  return Array.isArray(valor) ? 'array' : typeof valor;
}

/** Paths are relative to `valor`; whoever steps down puts the step in front, and only for faults. */
function revisar(valor: unknown, regla: Regla | null, obs: Observacion[], comparaNulos: boolean) {
  // A null rule accepts everything; this also covers a condition that has no branch for its
  // outcome.
  if (regla === null) return;
  for (const clave of regla.desconocidas) anotar(obs, 'desconocida', clave);

  const bits = bitsDe(valor);
  // One shared bit is enough. For ["string", "null"] the mask is 3 and 5 has 24, so 3 & 24 = 0 and
  // it is refused. Returning at once keeps a value of the wrong kind to one type fault instead of
  // adding those of its other rules.
  if (regla.tipos !== null && (regla.tipos & bits) === 0) {
    anotar(obs, 'formato', `se esperaba ${regla.nombresDeTipo}, llegó ${nombreDeClase(valor)}`);
    return;
  }
  // A null that the type admits is a field left empty. Inside a condition it is a value like any
  // other: "if tipoContingencia is 5" must not hold for null.
  if (valor === null && !comparaNulos) return;

  // A null gets this far only when nulls are compared, so an empty nullable field passes even if
  // its enumeration does not list null.
  if (regla.constante !== null && valor !== regla.constante.valor)
    anotar(obs, 'valor', `debe ser ${JSON.stringify(regla.constante.valor)}`);
  if (regla.enumeracion !== null && !regla.enumeracion.includes(valor))
    anotar(
      obs,
      'valor',
      `permitidos: ${regla.enumeracion.map((uno) => JSON.stringify(uno)).join(', ')}`,
    );

  if (typeof valor === 'string') revisarTexto(valor, regla, obs);
  else if (typeof valor === 'number') revisarNumero(valor, regla, obs);
  else if (bits === LISTA) revisarLista(valor as unknown[], regla, obs, comparaNulos);
  else if (bits === REGISTRO)
    revisarRegistro(valor as Record<string, unknown>, regla, obs, comparaNulos);

  // Every part must hold, so its faults go straight into the shared list. The alternatives below
  // are tried through `cumple`, whose private list is thrown away, because failing one alternative
  // is not yet a fault.
  for (const parte of regla.allOf) revisar(valor, parte, obs, comparaNulos);
  if (regla.oneOf !== null) {
    // All alternatives are counted rather than stopping at the first, because none and more than
    // one are both faults, with different messages.
    const cumplidas = regla.oneOf.filter((una) => cumple(valor, una, comparaNulos)).length;
    if (cumplidas === 0)
      anotar(
        obs,
        'valor',
        'no cumple ninguna de las combinaciones permitidas (p. ej. ventaTercero y compraTercero son mutuamente excluyentes)',
      );
    else if (cumplidas > 1)
      anotar(obs, 'valor', `cumple ${cumplidas} combinaciones y el esquema exige exactamente una`);
  }
  if (regla.anyOf !== null && !regla.anyOf.some((una) => cumple(valor, una, comparaNulos)))
    anotar(obs, 'valor', 'no cumple ninguna de las alternativas permitidas');
  if (regla.si !== null) {
    // The condition always compares nulls, whatever the mode of the walk. Otherwise a null field
    // would satisfy "const 5" by the early return above and wrongly trigger `then`. The chosen
    // branch is checked in the caller's mode again.
    const rama = cumple(valor, regla.si.prueba, true) ? regla.si.entonces : regla.si.siNo;
    revisar(valor, rama, obs, comparaNulos);
  }
  if (regla.no !== null && cumple(valor, regla.no, comparaNulos))
    anotar(obs, 'valor', 'cumple una condición que el esquema prohíbe');
}

/**
 * The path stays empty because the finder does not know where its value stands; `bajar` and
 * `verificar` fill it in.
 */
function anotar(obs: Observacion[], clase: ClaseDeObservacion, detalle: string) {
  obs.push({ ruta: '', clase, detalle });
}

function revisarTexto(valor: string, regla: Regla, obs: Observacion[]) {
  if (valor.length < regla.minLength)
    anotar(obs, 'formato', `mínimo ${regla.minLength} caracteres, llegó ${valor.length}`);
  if (valor.length > regla.maxLength)
    anotar(obs, 'formato', `máximo ${regla.maxLength} caracteres, llegó ${valor.length}`);
  if (regla.pattern !== null && !regla.pattern.expresion.test(valor))
    anotar(obs, 'formato', `no calza con ${regla.pattern.texto}`);
  if (regla.fecha && !fechaValida(valor))
    anotar(obs, 'formato', 'se espera una fecha AAAA-MM-DD real');
}

/**
 * A limit the schema does not set is an infinity, which no finite number reaches, so its
 * comparison stays false.
 */
function revisarNumero(valor: number, regla: Regla, obs: Observacion[]) {
  if (valor < regla.minimum) fueraDeLimite(obs, `>= ${regla.minimum}`, valor);
  if (valor > regla.maximum) fueraDeLimite(obs, `<= ${regla.maximum}`, valor);
  if (valor <= regla.exclusiveMinimum)
    fueraDeLimite(obs, `mayor que ${regla.exclusiveMinimum}`, valor);
  // Reaching the limit is already a fault: with exclusiveMaximum 1e11, 100000000000 is refused.
  if (valor >= regla.exclusiveMaximum)
    fueraDeLimite(obs, `menor que ${regla.exclusiveMaximum}`, valor);
  if (regla.multipleOf !== null && !esMultiploDe(valor, regla.multipleOf))
    fueraDeLimite(obs, `múltiplo de ${regla.multipleOf}`, valor);
}

function fueraDeLimite(obs: Observacion[], limite: string, valor: number) {
  anotar(obs, 'formato', `debe ser ${limite}, llegó ${valor}`);
}

function revisarLista(valor: unknown[], regla: Regla, obs: Observacion[], comparaNulos: boolean) {
  const cuantos = valor.length;
  if (cuantos < regla.minItems)
    anotar(obs, 'formato', `mínimo ${regla.minItems} elemento(s), llegaron ${cuantos}`);
  if (cuantos > regla.maxItems)
    anotar(obs, 'formato', `máximo ${regla.maxItems} elemento(s), llegaron ${cuantos}`);
  // Items are compared as JSON text, so two separate records {"a":1} count as equal although they
  // are different objects.
  if (
    regla.uniqueItems &&
    cuantos > 1 &&
    new Set(valor.map((uno) => JSON.stringify(uno))).size < cuantos
  )
    anotar(obs, 'valor', 'los elementos deben ser únicos');
  if (regla.items !== null)
    for (let i = 0; i < cuantos; i++) bajar(valor[i], regla.items, i, obs, comparaNulos);
}

/**
 * Undefined and functions do not survive JSON, so they count as absent. That also leaves out what
 * every object inherits, such as `constructor`.
 */
const falta = (miembro: unknown) => miembro === undefined || typeof miembro === 'function';

function revisarRegistro(
  valor: Record<string, unknown>,
  regla: Regla,
  obs: Observacion[],
  comparaNulos: boolean,
) {
  // Null counts as present here; whether it is acceptable is left to the member's own type.
  for (const campo of regla.required)
    if (falta(valor[campo])) obs.push({ ruta: '', campo, clase: 'requerido' });
  // Counts the schema's members that are present, so that the search for extra ones can usually be
  // skipped. With a, b and c in the schema and { b: 5, z: 1 } the count is 1 against 2 keys, so
  // the search runs and reports z.
  let conocidos = 0;
  for (const [nombre, hija] of regla.properties) {
    const miembro = valor[nombre];
    if (falta(miembro)) continue;
    conocidos++;
    bajar(miembro, hija, nombre, obs, comparaNulos);
  }
  if (regla.soloAdmite === null) return;
  const campos = Object.keys(valor);
  // The usual record holds exactly what its schema names.
  if (campos.length === conocidos) return;
  // The counts also differ when a member is undefined, so absence is tested again before a member
  // is called extra.
  for (const campo of campos)
    if (!regla.soloAdmite.has(campo) && !falta(valor[campo]))
      obs.push({ ruta: '', campo, clase: 'sobra' });
}

/**
 * Checks a child and puts its step before only the faults that child added; those already in the
 * list belong to siblings and keep their paths. A fault in n of the second line goes from "" to
 * "/n", "/1/n" and "/lineas/1/n".
 */
function bajar(
  valor: unknown,
  regla: Regla | null,
  paso: string | number,
  obs: Observacion[],
  comparaNulos: boolean,
) {
  const antes = obs.length;
  revisar(valor, regla, obs, comparaNulos);
  if (obs.length > antes) ponerDelante(`/${paso}`, obs, antes);
}

function ponerDelante(tramo: string, obs: Observacion[], desde: number) {
  for (let i = desde; i < obs.length; i++) obs[i]!.ruta = tramo + obs[i]!.ruta;
}

/**
 * Runs the same walk with a list of its own, so a yes or no can never differ from what `revisar`
 * would report.
 */
function cumple(valor: unknown, regla: Regla | null, comparaNulos: boolean): boolean {
  const obs: Observacion[] = [];
  revisar(valor, regla, obs, comparaNulos);
  return obs.length === 0;
}

/** Appends every deviation of `valor`; `ruta` is where `valor` stands, "" for the root. */
export function verificar(
  valor: unknown,
  esquema: unknown,
  ruta: string,
  observaciones: Observacion[],
): void {
  // The caller's list may already hold observations; only those added from here on get the prefix.
  const antes = observaciones.length;
  revisar(valor, reglaDe(esquema), observaciones, false);
  ponerDelante(`#${ruta}`, observaciones, antes);
}

/**
 * Only the verdict is returned; an empty nullable value is treated as in `verificar`.
 */
export function satisface(valor: unknown, esquema: unknown): boolean {
  return cumple(valor, reglaDe(esquema), false);
}

export function fechaValida(texto: string): boolean {
  if (!/^[0-9]{4}-[0-9]{2}-[0-9]{2}$/.test(texto)) return false;
  const [anio, mes, dia] = texto.split('-').map(Number) as [number, number, number];
  // Date.UTC takes years 0 to 99 as 1900 to 1999, and the year is not compared below, so
  // "0050-01-01" would otherwise pass as a day in 1950.
  if (anio < 100) return false;
  // An impossible day rolls over into another month.
  const fecha = new Date(Date.UTC(anio, mes - 1, dia));
  // 2026-02-29 becomes March 1, so the month no longer matches; month 13 becomes January and fails
  // the same way.
  return fecha.getUTCMonth() === mes - 1 && fecha.getUTCDate() === dia;
}

/** 0.07 is a multiple of 0.01, though their quotient in binary is 7.000000000000001. */
export function esMultiploDe(valor: number, divisor: number): boolean {
  // With no usable quotient the rule has nothing to say and counts as met.
  if (!Number.isFinite(valor) || !Number.isFinite(divisor) || divisor === 0) return true;
  const cociente = valor / divisor;
  // The rounding error of a quotient grows with its size, so a fixed margin is not enough.
  // 99999999999.99 / 0.01 is about 1e13 and gets a margin near 0.018; for small quotients 1e-9
  // applies, and 12.345 / 0.01 = 1234.5 is still refused by 0.5.
  const tolerancia = Math.max(1e-9, Math.abs(cociente) * Number.EPSILON * 8);
  return Math.abs(cociente - Math.round(cociente)) <= tolerancia;
}

/**
 * Turns an observation into the sentence shown to the user. It expects a finished path, so it
 * belongs after `verificar`.
 */
export function redactar({ ruta, campo, clase, detalle }: Observacion): string {
  const cola = detalle ? ` — ${detalle}` : '';
  switch (clase) {
    case 'requerido':
      return `Campo ${campo} es requerido en ${ruta}`;
    case 'sobra':
      return `Campo ${campo} no es permitido en ${ruta} (el esquema prohíbe campos extra)`;
    case 'valor':
      return `Valor ingresado no es de los permitidos en el campo ${ruta}${cola}`;
    case 'desconocida':
      return `El esquema usa una regla que esta compuerta no interpreta (${detalle}) en ${ruta}`;
    // Takes "formato", the one class without a case of its own; a new class would also end up here
    // until it gets one.
    default:
      return `Campo ${ruta} no cumple el formato requerido${cola}`;
  }
}

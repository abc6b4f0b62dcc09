import { DISCO_LLENO } from '@/backend/functions/_comun/discoLleno';
import { EN_USO, TARDA_DEMASIADO } from '@/backend/functions/_comun/faltaConocida';

/** A refusal in the form that tables and procedures answer: `{code, message, details, hint}`. */
export class Rehusada extends Error {
  constructor(
    readonly estado: number,
    readonly code: string,
    message: string,
    readonly details: string | null = null,
    readonly hint: string | null = null,
  ) {
    super(message);
  }

  respuesta(): Response {
    const { code, message, details, hint } = this;
    return Response.json({ code, message, details, hint }, { status: this.estado });
  }
}

/** A name that the catalogue does not hold; it may be newer than the catalogue. */
export class Desconocida extends Rehusada {}

export const malEscrita = (que: string) =>
  new Rehusada(400, 'PGRST100', 'No se entiende la consulta.', que);

/** First match of the SQLSTATE's beginning; whatever else the database refuses is a 400. */
const ESTADOS: [prefijo: string, estado: number][] = [
  ['23503', 409],
  ['23505', 409],
  ['25006', 405],
  ['42501', 403],
  ['42883', 404],
  ['42P01', 404],
  ['P0001', 400],
  // Unlike the others of their class they don't pass by themselves, so no client should try again.
  ['53100', 507],
  ['57014', 504],
  ['55P03', 503],
  ['40P01', 503],
  ...['08', '53', '57'].map((clase): [string, number] => [clase, 503]),
  ...['25', '40', '55', '58', 'P0', 'XX'].map((clase): [string, number] => [clase, 500]),
];

/** What a person reads where PostgreSQL itself refuses, in its own English. */
const FRASES: Record<string, string> = {
  '22001': 'Un texto es más largo de lo permitido.',
  '22003': 'Un número es más grande de lo permitido.',
  '22007': 'Una fecha u hora no es válida.',
  '22008': 'Una fecha u hora no es válida.',
  '22021': 'Un texto trae signos que no se pueden guardar.',
  '22P05': 'Un texto trae signos que no se pueden guardar.',
  '22P02': 'Un dato no tiene la forma esperada.',
  '2201W': 'Un dato no tiene la forma esperada.',
  '23502': 'Falta un dato obligatorio.',
  '23503': 'Otros datos dependen de este, o falta el dato al que se refiere.',
  '23514': 'Un dato no es válido.',
  '42501': 'No tienes permiso para hacer esto.',
  '53100': DISCO_LLENO,
  '53200': 'Eso es demasiado de una sola vez. Inténtalo por partes.',
  '54000': 'Un texto es más largo de lo permitido.',
  '40P01': EN_USO,
  '55P03': EN_USO,
  '57014': TARDA_DEMASIADO,
};

interface ErrorDeBase extends Error {
  code: string;
  detail?: string;
  hint?: string;
  /** Function of PostgreSQL's source that raised it. */
  routine?: string;
  constraint?: string;
}

const esErrorDeBase = (error: unknown): error is ErrorDeBase =>
  error instanceof Error && /^[0-9A-Z]{5}$/.test((error as { code?: string }).code ?? '');

/** `raise sqlstate 'PGRST'` carries the whole answer as JSON: body in the message, status beside. */
function rehusadaPropia({ message, detail }: ErrorDeBase): Rehusada {
  const cuerpo = JSON.parse(message);
  const { status } = JSON.parse(detail ?? '{}');
  return new Rehusada(status ?? 400, cuerpo.code, cuerpo.message, cuerpo.details, cuerpo.hint);
}

export function rehusadaDe(error: unknown, esAnonima: boolean): Rehusada {
  if (error instanceof Rehusada) return error;
  if (!esErrorDeBase(error)) {
    console.error(error);
    return new Rehusada(500, 'XX000', 'Algo falló de nuestro lado. Inténtalo de nuevo.');
  }
  const { code, message, detail = null, hint = null } = error;
  if (code === 'PGRST') return rehusadaPropia(error);
  const propio = /^PT(\d{3})$/.exec(code)?.[1];
  let estado = propio ? Number(propio) : (ESTADOS.find(([p]) => code.startsWith(p))?.[1] ?? 400);
  if (code === '42501' && esAnonima) estado = 401;
  if (estado >= 500) console.error(error);
  const clase = error.constraint === 'textos_acotados' ? '22001' : code;
  const frase = error.routine === 'exec_stmt_raise' ? undefined : FRASES[clase];
  return frase
    ? new Rehusada(estado, code, frase, [message, detail].filter(Boolean).join(' '), hint)
    : new Rehusada(estado, code, message, detail, hint);
}

/*
 * Sends at most one type 17 event for a checked declaration. declarar makes callers with the same
 * business, environment, receipt type and month wait for each other, and enSuTurno does the work
 * inside that turn. It settles doubtful events first, reads the unanswered try and then the
 * accepted events, and keeps only the items not yet declared. Those are compared with the month's
 * book, or with the declaration that they correct, before anything is sent. The answer is a seal
 * with its generation code, or an error that may carry a code.
 */
import { randomUUID } from 'node:crypto';
import {
  type Declaracion,
  DIAS_PARA_CORREGIR,
  type ItemEOE,
  LIBRO_CAMBIO,
  SIN_AUTORIZACION,
  SIN_RESPUESTA,
} from '@/lib/caja/declaracion';
import { firmaDe, sinDeclarar } from '@/lib/caja/sinDeclarar';
import type { Ambiente } from '@/lib/fiscal/ambientes';
import { TIPO_OE_CONTROL_INTERNO } from '@/lib/fiscal/catalogos/operacionesEspeciales';
import { YA_REGISTRADO } from '@/lib/fiscal/documentos/respuestaDelMH';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { round2 } from '@/lib/utils/dinero/round2';
import { sumarMontos } from '@/lib/utils/dinero/sumarMontos';
import { entorno } from '../_comun/entorno';
import { aclararEventos, mandarEvento, SIN_DESENLACE } from '../_comun/eventos/mandarEvento';
import type { Negocio } from '../_comun/hacienda/negocioDe';
import { porTurnos } from '../_comun/porTurnos';
import { eventoDeOperaciones } from './eventoDeOperaciones';
import { SIN_REFERENCIA } from './leerItems';
import { difieren, leerLibro } from './leerLibro';

type Conectado = Negocio & { ambiente: Ambiente };
/**
 * Callers tell both shapes apart by the presence of the error key, so a success must not carry
 * one, not even as undefined.
 */
type Resultado = { seal: string; codigoGeneracion: string } | { error: string; errorCode?: string };

const YA_DECLARADOS =
  'Esos comprobantes ya se declararon. Hacienda los recibe una sola vez: envía una corrección.';
/**
 * Names the issue dates only for a month of internal control receipts, each date once; for other
 * types and for corrections it adds an empty string to the sentence.
 */
const cualesSon = ({ tipo, periodo }: Declaracion, items: ItemEOE[]) =>
  periodo && tipo === TIPO_OE_CONTROL_INTERNO
    ? ` Son los de: ${[...new Set(items.map((item) => item.fechaEmision))].join(', ')}.`
    : '';
const EN_CAMINO = {
  error:
    'Hay otra declaración de esos comprobantes esperando la respuesta de Hacienda. Intenta de nuevo en unos minutos.',
  errorCode: SIN_RESPUESTA,
};
const CAMBIO = {
  error: 'El libro cambió: revísalo y declara otra vez.',
  errorCode: LIBRO_CAMBIO,
};
/**
 * Only mh_indisponible means that the outcome is unknown, so it alone gets the SIN_RESPUESTA code.
 * Other motives pass their own error on without a code.
 */
const sinVeredicto = ({ motivo, error }: { motivo: string; error: string }) =>
  motivo === 'mh_indisponible' ? { error: SIN_DESENLACE, errorCode: SIN_RESPUESTA } : { error };
const NO_AUTORIZADO = {
  error:
    'Hacienda todavía no autoriza a tu negocio a enviar el Evento de Operaciones Especiales. No se declaró nada: vuelve a intentar cuando te autorice.',
  errorCode: SIN_AUTORIZACION,
};

/**
 * Takes $1 to $3 as business, environment and receipt type; a query that appends this text has to
 * number its own parameters from $4.
 */
const ACEPTADOS = `from public.dte_events where company_id = $1 and environment = $2
  and tipo_documento = $3 and event_type = '17' and status = 'accepted'`;

/** Newest first: those of the month, or the corrections that can still be repeated. */
const leerAceptados = ({ id, ambiente }: Conectado, { tipo, periodo }: Declaracion) =>
  entorno().consulta<{ seal: string; codigoGeneracion: string; items: ItemEOE[] }>(
    `select seal, event_code as "codigoGeneracion", coalesce(metadata -> 'items', '[]') as items
       ${ACEPTADOS} and periodo is not distinct from $4 order by created_at desc`,
    [id, ambiente, tipo, periodo],
  );

const gravadaDe = (items: ItemEOE[]) => sumarMontos(items, (item) => item.ventaGravada);

/** A correction voids part of a recent declaration: never more than earlier ones have left of it. */
async function porQueNoSeCorrige(
  { id, ambiente }: Conectado,
  { tipo, items }: Declaracion,
  anteriores: ItemEOE[],
) {
  // Items without a reference add nothing to the list, and several items about the same
  // declaration are checked together, against one remainder.
  const referencias = [...new Set(items.flatMap((item) => item.codigoGeneracionRef ?? []))];
  // The condition on periodo leaves out corrections, so a correction cannot be corrected. A
  // declaration that is too old, of another type or of another environment is not found either,
  // and ends in SIN_REFERENCIA.
  const vigentes = await entorno().consulta<{ codigo: string; items: ItemEOE[] }>(
    `select event_code as codigo, coalesce(metadata -> 'items', '[]') as items
       ${ACEPTADOS} and periodo is not null and event_code = any ($4)
        and created_at >= now() - make_interval(days => $5)`,
    [id, ambiente, tipo, referencias, DIAS_PARA_CORREGIR],
  );
  for (const referencia of referencias) {
    const declarada = vigentes.find(({ codigo }) => codigo === referencia);
    if (!declarada) return SIN_REFERENCIA;
    const anulado = (unos: ItemEOE[]) =>
      gravadaDe(unos.filter((item) => item.codigoGeneracionRef === referencia));
    // With 100.00 declared and 30.00 already corrected, 70.00 is left: a correction of 70.00
    // passes and one of 70.01 is refused. Only taxed amounts count. Without the rounding, 0.3 -
    // 0.1 would give 0.19999999999999998 and a correction of 0.20 would fail.
    const queda = round2(gravadaDe(declarada.items) - anulado(anteriores));
    if (anulado(items) > queda)
      return `La corrección pasa de lo declarado: a esa declaración le quedan ${formatCurrency(queda)} gravados, sin IVA.`;
  }
  return null;
}

interface EnCamino {
  codigo: string;
  items: ItemEOE[];
}

/** An earlier try that the authority doesn't know, and that may still be on its way there. */
async function leerEnCamino({ id }: Negocio, asunto: string): Promise<EnCamino | undefined> {
  // Only the latest try under this subject counts; without one the result is undefined, and
  // codigoPara then makes a new code.
  const [enCamino] = await entorno().consulta<EnCamino>(
    `select event_code as codigo, datos -> 'items' as items from privado.eventos_enviados
      where company_id = $1 and asunto = $2 order by id desc limit 1`,
    [id, asunto],
  );
  return enCamino;
}

/** The same items go again under its code, which is sealed once at most; others have to wait. Null: they do. */
function codigoPara(enCamino: EnCamino | undefined, items: ItemEOE[]): string | null {
  if (!enCamino) return randomUUID().toUpperCase();
  // Sorting makes the order of the items irrelevant: a try with A and B matches a request with B
  // and A and lends it its code. A request with A alone does not match and gets null.
  const firmas = (unos: ItemEOE[]) => unos.map(firmaDe).sort().join();
  return firmas(enCamino.items) === firmas(items) ? enCamino.codigo : null;
}

async function enSuTurno(
  negocio: Conectado,
  declaracion: Declaracion,
  asunto: string,
): Promise<Resultado> {
  // A doubt that could not be settled ends the turn here, before a second event about the same
  // receipts can go out.
  const enDuda = await aclararEventos(negocio, asunto);
  if (enDuda) return sinVeredicto(enDuda);
  // Read before the accepted ones: the background pass may book it at any moment.
  const enCamino = await leerEnCamino(negocio, asunto);
  const aceptados = await leerAceptados(negocio, declaracion);
  // For a month these are the items of its accepted declarations; for a correction, those of all
  // accepted corrections of this type, which porQueNoSeCorrige subtracts from what was declared.
  const declarados = aceptados.flatMap((evento) => evento.items);
  const { nuevos: items, contradicen } = sinDeclarar(declaracion, declarados);
  if (items.length === 0 && contradicen.length > 0)
    return { error: `${YA_DECLARADOS}${cualesSon(declaracion, contradicen)}` };
  if (items.length === 0) {
    // Nothing is new and nothing contradicts, so the request repeats what was accepted. The newest
    // event that shares an item signature with it gives the answer. The assertion below relies on
    // sinDeclarar dropping an item only when an accepted event holds its signature.
    const pedidas = new Set(declaracion.items.map(firmaDe));
    const { seal, codigoGeneracion } = aceptados.find((evento) =>
      evento.items.some((item) => pedidas.has(firmaDe(item))),
    )!;
    return { seal, codigoGeneracion };
  }
  const { tipo, periodo } = declaracion;
  // A month skips this check and leaves false here. A correction passes only its new items,
  // because the ones accepted before are already in declarados and would otherwise be subtracted
  // twice.
  const error =
    !periodo && (await porQueNoSeCorrige(negocio, { tipo, periodo, items }, declarados));
  if (error) return { error };
  // Corrections have no month to compare with, so libro stays null and the event carries no
  // closes.
  const libro = periodo ? await leerLibro(negocio, tipo, periodo) : null;
  if (libro && difieren(items, libro)) return CAMBIO;
  // Compares the items that are left after the filter, not those of the request, since these are
  // the ones that would be sent.
  const codigo = codigoPara(enCamino, items);
  if (!codigo) return EN_CAMINO;

  // The items are kept in datos under this subject because leerEnCamino looks for them there on
  // the next try. Renaming the key or changing the subject would break the reuse of the code.
  const resultado = await mandarEvento({
    negocio,
    clase: '17',
    asunto,
    datos: { periodo, tipo_documento: tipo, items, cierres: libro?.cierres },
    evento: eventoDeOperaciones({ tipo, periodo, items }, negocio, codigo, new Date()),
  });
  if (resultado.ok) return { seal: resultado.sello, codigoGeneracion: codigo };
  if (resultado.codigoMsg === SIN_AUTORIZACION) return NO_AUTORIZADO;
  // The earlier try got there first: the next look finds it.
  if (resultado.codigoMsg === YA_REGISTRADO) return EN_CAMINO;
  return sinVeredicto(resultado);
}

/** Sends what the authority doesn't hold yet; with nothing new, answers the seal that it has. */
export async function declarar(negocio: Conectado, declaracion: Declaracion): Promise<Resultado> {
  // A month gives a subject that ends in, say, 2024-05, and every correction of a type shares the
  // ending correccion. Corrections therefore run one after the other, and two of them cannot both
  // count on the same remainder.
  const asunto = `${negocio.ambiente}:${declaracion.tipo}:${declaracion.periodo ?? 'correccion'}`;
  const resultado = await porTurnos(`declaracion:${negocio.id}:${asunto}`, () =>
    enSuTurno(negocio, declaracion, asunto),
  );
  // A turn that yields no result is answered like a declaration still under way, so the caller is
  // told to try again.
  return resultado ?? EN_CAMINO;
}

/*
 * Takes a signed text from its raw form to a stored verdict. leerRecibido unpacks it and picks the
 * schema and the check by its content; recibir then, in one transaction, turns back codes already
 * registered, has the text judged, stores it with the outcome and marks what an invalidation
 * annuls. Up to the control number, judging stops at the first refusal; after that, objections
 * about codes, sums and the kind's own rules are gathered into one answer.
 */
import { firmaEsDe, textoFirmado } from '@/backend/functions/_comun/firma/jws';
import type { Base, Consultable } from '@/backend/server/base';
import { type RespuestaDelMH, YA_REGISTRADO } from '@/lib/fiscal/documentos/respuestaDelMH';
import { validarContraEsquemaOficial } from '@/validation/compuertaDeEsquema';
import { objecionesDeCodigo } from './juicio/catalogos';
import { revisarContingencia } from './juicio/contingencia';
import { objecionesDeCalculo } from './juicio/cuentas';
import { revisarDocumento } from './juicio/documentos';
import { revisarInvalidacion } from './juicio/invalidacion';
import { revisarOperacionesEspeciales } from './juicio/operacionesEspeciales';
import type { Revision } from './juicio/Revision';
import { revisarRetorno } from './juicio/retorno';
import { guardar, numeroTomado, type Remitente, recordar } from './memoria';
import type { Regla } from './reglas';
import { aceptacion, rechazo, selloNuevo } from './respuestas';

/**
 * `para` selects the rules that reglaPara looks among, `esquema` the schema the content is held
 * to, and `revisar` the check that runs last.
 */
interface Clase {
  para: 'dte' | 'evento';
  esquema: string;
  revisar: Revision;
}

/** A signed text that says what it is. */
export interface Recibido {
  jws: string;
  /**
   * Kept beside the parsed content because this is what gets stored, not a new serialisation of
   * `contenido`.
   */
  texto: string;
  // biome-ignore lint/suspicious/noExplicitAny: its schema judges what is in it.
  contenido: any;
  clase: Clase;
}

const evento = (esquema: string, revisar: Revision): Clase => ({
  para: 'evento',
  esquema,
  revisar,
});

/**
 * Runs before any schema check, so it takes content of whatever shape and gives null when it knows
 * no kind for it.
 */
function claseDe(contenido: Recibido['contenido']): Clase | null {
  const { tipoDte, tipoEvento } = contenido?.identificacion ?? {};
  if (tipoDte) return { para: 'dte', esquema: String(tipoDte), revisar: revisarDocumento };
  if (tipoEvento === '18') return evento('retorno', revisarRetorno);
  if (tipoEvento === '17') return evento('operaciones-especiales', revisarOperacionesEspeciales);
  // These two kinds are told by their shape, and the order matters: a contingency report carries a
  // motivo as well, so asking for that first would hold it to the invalidation schema.
  if (contenido?.detalleDTE) return evento('contingencia', revisarContingencia);
  return contenido?.motivo ? evento('invalidacion', revisarInvalidacion) : null;
}

/**
 * The signature is not held against the issuer's keys here, as the sender isn't known yet; juzgar
 * does that. Null covers text that can't be unpacked, isn't JSON or is of no known kind, so the
 * caller has one case to handle.
 */
export function leerRecibido(jws: string): Recibido | null {
  try {
    const texto = textoFirmado(jws) ?? '';
    const contenido = JSON.parse(texto);
    const clase = claseDe(contenido);
    return clase && { jws, texto, contenido, clase };
  } catch {
    return null;
  }
}

/**
 * A company may have several certificates, so each key found for the number is tried and one match
 * is enough. With no key on file the answer is false.
 */
async function firmadoPor(tx: Consultable, jws: string, nit: string): Promise<boolean> {
  const llaves = await tx.consulta<{ publica: string }>(
    `select l.llave_publica as publica from privado.llaves_de_firma l
       join public.certificates k on k.id = l.certificate_id
       join public.companies c on c.id = k.company_id
      where regexp_replace(c.nit, '\\D', '', 'g') = $1`,
    [nit],
  );
  return llaves.some(({ publica }) => firmaEsDe(jws, publica));
}

/** The verdict on what a signed text says: its form, its sums, and what is known of the issuer. */
export async function dictaminar(
  tx: Consultable,
  de: Remitente,
  contenido: Recibido['contenido'],
  clase = claseDe(contenido)!,
): Promise<RespuestaDelMH> {
  // The schemas are the authority's own files; only their reader is shared with the app.
  const { valido, esquema, observaciones } = validarContraEsquemaOficial(clase.esquema, contenido);
  // Has to come first: what follows reads emisor and identificacion unguarded and relies on the
  // schema for their being there.
  if (!valido) return rechazo('096', `DOCUMENTO NO CUMPLE ESQUEMA JSON ${esquema}`, observaciones);
  const { identificacion, emisor } = contenido;
  // A donation states its issuer as any other person: with the kind of the document and its number.
  if ((emisor.nit ?? emisor.numDocumento) !== de.nit)
    return rechazo('020', '[emisor.nit] NO ES EL DEL USUARIO');
  const { numeroControl, fecEmi, codigoGeneracion } = identificacion;
  // Content without a control number skips this lookup.
  if (numeroControl && (await numeroTomado(tx, de, numeroControl, fecEmi)))
    return rechazo('004', '[identificacion.numeroControl] YA EXISTE UN REGISTRO CON ESE VALOR');
  const objeciones = [...objecionesDeCodigo(contenido), ...objecionesDeCalculo(contenido)];
  for await (const objecion of clase.revisar(tx, de, contenido)) objeciones.push(objecion);
  // With objections A, B and C, A becomes the message and B and C the observations. Only an empty
  // list leads to a seal.
  const [primera, ...otras] = objeciones;
  return primera
    ? rechazo('020', primera, otras)
    : aceptacion(selloNuevo(new Date()), codigoGeneracion);
}

async function juzgar(
  tx: Consultable,
  de: Remitente,
  { jws, contenido, clase }: Recibido,
  regla: Regla,
): Promise<RespuestaDelMH> {
  // A rejecting rule wins before the signature or the content is looked at; a null code or text
  // falls back to the general one.
  if (regla.modo === 'rechaza')
    return rechazo(
      regla.codigo_msg ?? '020',
      regla.descripcion_msg ?? 'DOCUMENTO RECHAZADO',
      regla.observaciones,
    );
  return (await firmadoPor(tx, jws, de.nit))
    ? dictaminar(tx, de, contenido, clase)
    : rechazo('021', '[firmaElectronica] NO ES LA DEL EMISOR');
}

/** Judges and remembers one document or event; in one transaction, as the numbers demand. */
export const recibir = (
  base: Base,
  nit: string,
  recibido: Recibido,
  regla: Regla,
): Promise<RespuestaDelMH> =>
  base.transaccion(async (tx) => {
    const { contenido, texto, clase } = recibido;
    const { ambiente, codigoGeneracion, numeroControl } = contenido.identificacion;
    // The schema hasn't been checked at this point, so these values may be of another type; String
    // gives the queries text in any case.
    const de = { nit, ambiente: String(ambiente) };
    const codigo = String(codigoGeneracion);
    const conocido = await recordar(tx, de, codigo);
    // An accepted or annulled code is only counted, and its first verdict stands. A rejected one
    // goes on and is judged anew, so a corrected document can keep its code.
    if (conocido && conocido.estado !== 'rechazado') {
      await tx.consulta(
        `update simulador.documentos set veces_recibido = veces_recibido + 1
          where codigo_generacion = $1`,
        [codigo],
      );
      return rechazo(
        YA_REGISTRADO,
        '[identificacion.codigoGeneracion] YA EXISTE UN REGISTRO CON ESE VALOR',
      );
    }
    const veredicto = await juzgar(tx, de, recibido, regla);
    // Rejections are stored too. This must follow the judging: a row saved as accepted beforehand
    // would make numeroTomado find the document's own control number and refuse it.
    await guardar(tx, de, {
      codigo,
      numero: numeroControl ?? null,
      texto,
      sello: veredicto.selloRecibido ?? null,
      seCorta: regla.modo === 'acepta_y_corta',
    });
    // Only a sealed invalidation changes its target. Both writes share the transaction, so the
    // event can't be stored without the document being annulled.
    if (veredicto.selloRecibido && clase.esquema === 'invalidacion')
      await tx.consulta(
        `update simulador.documentos set estado = 'anulado' where codigo_generacion = $1`,
        [contenido.documento.codigoGeneracion],
      );
    return veredicto;
  });

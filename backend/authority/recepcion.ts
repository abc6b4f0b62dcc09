import { firmaEsDe, textoFirmado } from '@/backend/functions/_comun/firma/jws';
import type { Base, Consultable } from '@/backend/server/base';
import { type RespuestaDelMH, YA_REGISTRADO } from '@/lib/fiscal/documentos/respuestaDelMH';
import { esTipoDte } from '@/lib/fiscal/tiposDte';
import { compuertaDeEsquema, ErrorDeEsquema } from '@/validation/compuertaDeEsquema';
import { guardar, recordar } from './memoria';
import type { Regla } from './reglas';
import { aceptacion, rechazo, selloNuevo } from './respuestas';
import {
  type Revision,
  revisarContingencia,
  revisarDocumento,
  revisarInvalidacion,
  revisarRetorno,
  sinMasReglas,
} from './revisar';

interface Clase {
  para: 'dte' | 'evento';
  esquema: string;
  revisar: Revision;
}

/** A signed text that says what it is. */
export interface Recibido {
  jws: string;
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

function claseDe(contenido: Recibido['contenido']): Clase | null {
  const { tipoDte, tipoEvento } = contenido?.identificacion ?? {};
  if (esTipoDte(tipoDte)) return { para: 'dte', esquema: tipoDte, revisar: revisarDocumento };
  if (tipoEvento === '18') return evento('retorno', revisarRetorno);
  if (tipoEvento === '17') return evento('operaciones-especiales', sinMasReglas);
  if (contenido?.detalleDTE) return evento('contingencia', revisarContingencia);
  return contenido?.motivo ? evento('invalidacion', revisarInvalidacion) : null;
}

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

async function juzgar(
  tx: Consultable,
  nit: string,
  { jws, contenido, clase }: Recibido,
  regla: Regla,
): Promise<RespuestaDelMH> {
  const { identificacion, emisor } = contenido;
  if (regla.modo === 'rechaza')
    return rechazo(
      regla.codigo_msg ?? '020',
      regla.descripcion_msg ?? 'DOCUMENTO RECHAZADO',
      regla.observaciones,
    );
  if (!(await firmadoPor(tx, jws, nit)))
    return rechazo('021', '[firmaElectronica] NO ES LA DEL EMISOR');
  try {
    compuertaDeEsquema(clase.esquema, contenido);
  } catch (error) {
    if (!(error instanceof ErrorDeEsquema)) throw error;
    const { codigoMsg, descripcionMsg, observaciones } = error.mhResponse;
    return rechazo(codigoMsg, descripcionMsg, observaciones);
  }
  // A donation states its issuer as any other person: with the kind of the document and its number.
  if ((emisor.nit ?? emisor.numDocumento) !== nit)
    return rechazo('020', '[emisor.nit] NO ES EL DEL USUARIO');
  const de = { nit, ambiente: identificacion.ambiente };
  return (
    (await clase.revisar(tx, de, contenido)) ??
    aceptacion(selloNuevo(new Date()), identificacion.codigoGeneracion)
  );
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
    const de = { nit, ambiente: String(ambiente) };
    const codigo = String(codigoGeneracion);
    const conocido = await recordar(tx, de, codigo);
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
    const veredicto = await juzgar(tx, nit, recibido, regla);
    await guardar(tx, de, {
      codigo,
      numero: numeroControl ?? null,
      texto,
      sello: veredicto.selloRecibido ?? null,
      seCorta: regla.modo === 'acepta_y_corta',
    });
    if (veredicto.selloRecibido && clase.esquema === 'invalidacion')
      await tx.consulta(
        `update simulador.documentos set estado = 'anulado' where codigo_generacion = $1`,
        [contenido.documento.codigoGeneracion],
      );
    return veredicto;
  });

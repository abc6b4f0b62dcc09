import { leerNumeroControl } from '../documentos/codigosDelDte';
import {
  type ChoqueDeNumero,
  type RespuestaDelMH,
  YA_REGISTRADO,
} from '../documentos/respuestaDelMH';

type Respuesta = RespuestaDelMH | null | undefined;

const yaRegistrado = (respuesta: Respuesta): boolean =>
  String(respuesta?.codigoMsg ?? '').trim() === YA_REGISTRADO;

const textosDe = (respuesta: Respuesta): string[] => {
  const observaciones = respuesta?.observaciones;
  return [respuesta?.descripcionMsg, ...(Array.isArray(observaciones) ? observaciones : [])]
    .filter(Boolean)
    .map(String);
};

/** The authority says that a document with this control number exists. */
export const numeroDeControlYaUsado = (respuesta: Respuesta): boolean =>
  yaRegistrado(respuesta) && textosDe(respuesta).some((texto) => /numerocontrol/i.test(texto));

/** It was asked which one, and named another: only then may this one take the next number. */
export const haciendaConfirmoQueEsDeOtro = (choque: ChoqueDeNumero | null | undefined): boolean =>
  choque?.campo === 'numeroControl' && choque.consulta === 'otro_documento';

/** A refusal that no corrected data can mend: the document needs a code and a number of its own. */
export const codigoWasRejectReason = (respuesta: Respuesta): boolean =>
  yaRegistrado(respuesta) ||
  /c[oó]digo de generaci|ya existe|duplicad|registro.*existe|identificacion\W+codigoGeneracion/is.test(
    textosDe(respuesta).join(' '),
  );

const consecutivoDe = (numeroControl: string | null | undefined) =>
  leerNumeroControl(numeroControl)?.consecutivo;

/** "7", "7 y 8", "7, 8 y 9". */
function enLista(numerosDeControl: readonly string[]): string {
  const numeros = numerosDeControl.map(consecutivoDe).filter((numero) => numero !== undefined);
  const ultimo = numeros.pop();
  if (ultimo === undefined) return '';
  return numeros.length ? `${numeros.join(', ')} y ${ultimo}` : String(ultimo);
}

/** For a document that went out with a later number than expected. */
export function avisoDeNumeracionAdelantada(
  ocupados: readonly string[],
  aceptado: string | null | undefined,
): string {
  const lista = enLista(ocupados);
  const documentos = lista
    ? `${ocupados.length > 1 ? 'las facturas' : 'la factura'} N.º ${lista}`
    : 'ese número';
  const numero = consecutivoDe(aceptado);
  const nuevo = numero ? `el N.º ${numero}` : 'el siguiente número libre';
  return `Hacienda ya tenía ${documentos} de tu negocio, así que esta salió con ${nuevo}. Tu numeración sigue desde ahí.`;
}

/** For one that found every number taken. */
export function mensajeDeNumeracionAtrasada(ocupados: readonly string[]): string {
  const cuales = ocupados.length > 1 ? 'los números' : 'el número';
  return `Hacienda ya tiene facturas de tu negocio con ${cuales} ${enLista(ocupados) || 'que probamos'}: tu numeración de este año va más adelante. El dueño del negocio tiene que decir cuál fue su ÚLTIMA factura en Ajustes → Numeración de tus facturas. No se envió ninguna factura repetida.`;
}

/** For one whose number is taken by nobody knows which document. */
export function mensajeDeNumeroSinConfirmar(numeroControl: string | null | undefined): string {
  const numero = consecutivoDe(numeroControl);
  return `Hacienda rechazó esta factura porque ya tiene un documento con ${numero ? `el N.º ${numero}` : 'ese número'}, y no pudimos confirmar con ella de cuál se trata. Quedó como rechazada en Mis facturas: ábrela para reenviarla con el número que sigue.`;
}

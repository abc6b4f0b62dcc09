import { sign, verify } from 'node:crypto';

/** A compact JWS (RS512): how the authority wants every document and event. */

const CABECERA = Buffer.from('{"alg":"RS512"}').toString('base64url');

/** Signs the text as it stands, byte for byte. */
export function firmarTexto(texto: string, llavePrivada: string): string {
  const firmado = `${CABECERA}.${Buffer.from(texto).toString('base64url')}`;
  return `${firmado}.${sign('sha512', Buffer.from(firmado), llavePrivada).toString('base64url')}`;
}

/** The text that was signed, whoever signed it; null when this is no signed text. */
export function textoFirmado(jws: string): string | null {
  const [cabecera, carga, firma, ...resto] = jws.split('.');
  return cabecera && carga && firma && resto.length === 0
    ? Buffer.from(carga, 'base64url').toString()
    : null;
}

export function firmaEsDe(jws: string, llavePublica: string): boolean {
  const corte = jws.lastIndexOf('.');
  const firma = Buffer.from(jws.slice(corte + 1), 'base64url');
  try {
    const { alg } = JSON.parse(Buffer.from(jws.split('.')[0]!, 'base64url').toString());
    return (
      alg === 'RS512' && verify('sha512', Buffer.from(jws.slice(0, corte)), llavePublica, firma)
    );
  } catch {
    return false;
  }
}

/*
 * Builds the XML of a test certificate around a new RSA key pair, both halves written as base64 of
 * their DER bytes. Each call makes other keys and another serial, so two certificates for one
 * holder don't match.
 */
import { generateKeyPair } from 'node:crypto';
import { promisify } from 'node:util';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';

const parDeLlaves = promisify(generateKeyPair);

/**
 * One pass over the text keeps the inserted ampersands from being escaped again: "A & B" becomes
 * "A &amp; B".
 */
const escapar = (texto: string) =>
  texto.replace(/[<>&]/g, (signo) => ({ '<': '&lt;', '>': '&gt;', '&': '&amp;' })[signo]!);

/** A certificate file like the authority's, for one year and for tests alone. */
export async function certificadoDePrueba(
  titular: { nit: string; nombre: string },
  ahora = new Date(),
): Promise<string> {
  const { publicKey, privateKey } = await parDeLlaves('rsa', {
    modulusLength: 2048,
    publicKeyEncoding: { type: 'spki', format: 'der' },
    privateKeyEncoding: { type: 'pkcs8', format: 'der' },
  });
  // A copy, because the setter changes the date in place and the start is still needed below.
  const hasta = new Date(ahora);
  hasta.setUTCFullYear(hasta.getUTCFullYear() + 1);
  // Whole seconds with nine zeros as the fraction: 1500 ms gives "1.000000000".
  const segundos = (fecha: Date) => `${Math.floor(fecha.getTime() / 1000)}.000000000`;
  const llave = (tipo: string, formato: string, bytes: Buffer) =>
    `<keyType>${tipo}</keyType><algorithm>RSA</algorithm><encodied>${bytes.toString('base64')}</encodied><format>${formato}</format>`;
  return `<CertificadoMH><nit>${soloDigitos(titular.nit)}</nit><publicKey>${llave('PUBLIC', 'X.509', publicKey)}</publicKey><privateKey>${llave('PRIVATE', 'PKCS#8', privateKey)}</privateKey><activo>true</activo><certificate><basicEstructure><serial>${crypto.randomUUID()}</serial><issuer><organizationName>Hacienda de pruebas</organizationName></issuer><validity><notBefore>${segundos(ahora)}</notBefore><notAfter>${segundos(hasta)}</notAfter></validity><subject><commonName>${escapar(titular.nombre)}</commonName></subject></basicEstructure></certificate></CertificadoMH>`;
}

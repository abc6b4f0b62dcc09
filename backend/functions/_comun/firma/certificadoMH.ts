import { createHash, createPrivateKey, createPublicKey, type KeyObject } from 'node:crypto';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';

/** What the authority's certificate file holds: the signing key in the clear, and whose it is. */
export interface CertificadoMH {
  nit: string;
  titular: string | null;
  emisor: string | null;
  serie: string | null;
  desde: Date | null;
  hasta: Date;
  /** PEM. */
  llavePrivada: string;
  llavePublica: string;
}

type LecturaDeCertificado =
  { ok: true; certificado: CertificadoMH } | { ok: false; error: string; faltaClave?: true };

const LARGO_MAXIMO = 100_000;
const ENTIDADES: Record<string, string> = { lt: '<', gt: '>', quot: '"', apos: "'", amp: '&' };

/**
 * The text between the first tags of that name. The file is flat and small: no parser is needed. Anybody may send
 * one, so nothing here takes longer for tags without end.
 */
function contenido(xml: string | null, etiqueta: string): string | null {
  const abre = new RegExp(`<${etiqueta}(?:\\s[^<>]*)?>`).exec(xml ?? '');
  if (!xml || !abre) return null;
  const desde = abre.index + abre[0].length;
  const hasta = xml.indexOf(`</${etiqueta}>`, desde);
  return (hasta >= 0 && xml.slice(desde, hasta).trim()) || null;
}

const texto = (xml: string | null, ...etiquetas: string[]): string | null => {
  const hallado = etiquetas.map((etiqueta) => contenido(xml, etiqueta)).find(Boolean);
  return hallado?.replace(/&(lt|gt|quot|apos|amp);/g, (_, nombre) => ENTIDADES[nombre]!) ?? null;
};

/** Seconds since 1970, with decimals, or a written date. */
function fecha(valor: string | null): Date | null {
  if (!valor) return null;
  const leida = new Date(/^\d+(\.\d+)?$/.test(valor) ? Number(valor) * 1000 : valor);
  return Number.isNaN(leida.getTime()) ? null : leida;
}

/** The authority's have 2048 bits. To sign with a very long one would keep everybody waiting. */
const BITS_MAXIMOS = 4096;

/** Its password guards the file, not the key: to open an encrypted one can be made to take hours. */
function llaveDe(bloque: string | null): KeyObject | null {
  // The authority writes the tag with an "i".
  const base64 = texto(bloque, 'encodied', 'encoded')?.replace(/\s/g, '');
  if (!base64) return null;
  try {
    const llave = createPrivateKey({
      key: Buffer.from(base64, 'base64'),
      format: 'der',
      type: 'pkcs8',
    });
    const { modulusLength = 0 } = llave.asymmetricKeyDetails ?? {};
    return modulusLength <= BITS_MAXIMOS ? llave : null;
  } catch {
    return null;
  }
}

export function leerCertificadoMH(archivo: string, clave = ''): LecturaDeCertificado {
  const falla = (error: string, mas = {}) => ({ ok: false as const, error, ...mas });
  const noEs =
    'Ese archivo no es el certificado de Hacienda. Busca el que termina en .crt, del portal de emisores.';
  if (archivo.length > LARGO_MAXIMO) return falla(noEs);
  const xml = contenido(archivo, 'CertificadoMH');
  const privada = contenido(xml, 'privateKey');
  const nit = soloDigitos(texto(xml, 'nit'));
  if (!xml || !privada || !nit) return falla(noEs);

  const huella = texto(privada, 'clave')?.toLowerCase();
  if (huella && /^[0-9a-f]{128}$/.test(huella)) {
    if (!clave) return falla('Ese certificado tiene contraseña. Escríbela.', { faltaClave: true });
    if (createHash('sha512').update(clave).digest('hex') !== huella)
      return falla('La contraseña del certificado no es correcta.', { faltaClave: true });
  }
  const llave = llaveDe(privada);
  if (llave?.asymmetricKeyType !== 'rsa')
    return falla('El certificado no trae una llave que podamos usar. Descárgalo de nuevo.');

  const hasta = fecha(texto(xml, 'notAfter'));
  if (!hasta) return falla('El certificado no dice hasta cuándo vale. Descárgalo de nuevo.');
  const sujeto = contenido(xml, 'subject');
  const emisor = contenido(xml, 'issuer');
  return {
    ok: true,
    certificado: {
      nit,
      titular: texto(sujeto, 'commonName', 'organizationName', 'givenName'),
      emisor: texto(emisor, 'organizationName', 'commonName'),
      serie: texto(xml, 'serial', 'serialNumber', '_id'),
      desde: fecha(texto(xml, 'notBefore')),
      hasta,
      llavePrivada: llave.export({ format: 'pem', type: 'pkcs8' }) as string,
      llavePublica: createPublicKey(llave).export({ format: 'pem', type: 'spki' }) as string,
    },
  };
}

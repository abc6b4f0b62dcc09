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

/** The text between the first tags of that name. The file is flat and small: no parser is needed. */
function contenido(xml: string | null, etiqueta: string): string | null {
  const [, dentro] =
    new RegExp(`<${etiqueta}(?:\\s[^>]*)?>([\\s\\S]*?)</${etiqueta}>`).exec(xml ?? '') ?? [];
  return dentro?.trim() || null;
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

function llaveDe(bloque: string | null, clave: string): KeyObject | null {
  // The authority writes the tag with an "i".
  const base64 = texto(bloque, 'encodied', 'encoded')?.replace(/\s/g, '');
  if (!base64) return null;
  try {
    return createPrivateKey({
      key: Buffer.from(base64, 'base64'),
      format: 'der',
      type: 'pkcs8',
      passphrase: clave,
    });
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
  const llave = llaveDe(privada, clave);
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

import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import type { Ajustes } from '@/backend/server/ajustes';

// AES-256-GCM, as base64 of: nonce (12 bytes), tag (16), text.

const clave = (ajustes: Pick<Ajustes, 'claveMaestra'>) => Buffer.from(ajustes.claveMaestra, 'hex');

/** For the secrets that lie in schema `privado`. */
export function cifrar(ajustes: Pick<Ajustes, 'claveMaestra'>, texto: string): string {
  const nonce = randomBytes(12);
  const cifra = createCipheriv('aes-256-gcm', clave(ajustes), nonce);
  const cuerpo = Buffer.concat([cifra.update(texto, 'utf8'), cifra.final()]);
  return Buffer.concat([nonce, cifra.getAuthTag(), cuerpo]).toString('base64');
}

/** Throws when the text was changed or belongs to another key. */
export function descifrar(ajustes: Pick<Ajustes, 'claveMaestra'>, cifrado: string): string {
  const bytes = Buffer.from(cifrado, 'base64');
  const cifra = createDecipheriv('aes-256-gcm', clave(ajustes), bytes.subarray(0, 12), {
    authTagLength: 16,
  });
  cifra.setAuthTag(bytes.subarray(12, 28));
  return cifra.update(bytes.subarray(28), undefined, 'utf8') + cifra.final('utf8');
}

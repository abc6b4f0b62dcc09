/*
 * Draws random bytes and UUIDs and hashes texts with the browser's own Web Crypto.
 */
import { enHexadecimal } from '@/lib/utils/enHexadecimal';

export const bytesAlAzar = (cuantos: number): Uint8Array =>
  crypto.getRandomValues(new Uint8Array(cuantos));

/** By hand, because `crypto.randomUUID` is missing on pages opened without https. */
export function uuid(): string {
  const bytes = bytesAlAzar(16);
  // The high half becomes 4, the version: 0xab turns into 0x4b.
  bytes[6] = (bytes[6]! & 0x0f) | 0x40;
  // The top two bits become 10, the variant: 0xff turns into 0xbf.
  bytes[8] = (bytes[8]! & 0x3f) | 0x80;
  return enHexadecimal(bytes).replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}

export async function sha256(texto: string): Promise<string> {
  const huella = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(texto));
  return enHexadecimal(new Uint8Array(huella));
}

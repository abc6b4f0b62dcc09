import { CryptoDigestAlgorithm, digestStringAsync, getRandomBytes, randomUUID } from 'expo-crypto';

/** A random version-4 UUID, in lower case. */
export const uuid = (): string => randomUUID().toLowerCase();

export const bytesAlAzar = (cuantos: number): Uint8Array => getRandomBytes(cuantos);

/** SHA-256 of a text's UTF-8 bytes, as 64 lower-case hexadecimal digits. */
export const sha256 = (texto: string): Promise<string> =>
  digestStringAsync(CryptoDigestAlgorithm.SHA256, texto);

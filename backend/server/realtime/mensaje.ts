import { HONDURA_DE_JSON, honduraDe } from '@/backend/functions/_comun/honduraDe';

/** A message of the Phoenix protocol, version 2. */
export type Mensaje = [
  joinRef: string | null,
  ref: string | null,
  tema: string,
  evento: string,
  contenido: Record<string, unknown>,
];

export const esTexto = (valor: unknown): valor is string =>
  typeof valor === 'string' && valor.length <= 255 && !valor.includes('\0');

/** The first three fields go back in every reply, so they must be what they claim to be. */
export function leerMensaje(texto: string): Mensaje | null {
  try {
    if (honduraDe(texto) > HONDURA_DE_JSON) return null;
    const mensaje = JSON.parse(texto);
    if (!Array.isArray(mensaje) || mensaje.length !== 5) return null;
    const [joinRef, ref, tema, evento, contenido] = mensaje;
    const sano =
      [joinRef ?? '', ref ?? '', tema, evento].every(esTexto) &&
      contenido &&
      typeof contenido === 'object';
    return sano ? (mensaje as Mensaje) : null;
  } catch {
    return null;
  }
}

import { beforeEach, expect, test, vi } from 'vitest';
import { PRESUPUESTO_BYTES, prepararImagen } from './prepararImagen';

/** Files by their address; a written one is as heavy as its width times `peso`. */
const archivos = new Map<string, Uint8Array>();
let peso = 0;
vi.mock('@/lib/device/leerArchivo', () => ({
  leerArchivo: async (direccion: string) => archivos.get(direccion),
}));
vi.mock('@/lib/device/reescribirImagen', () => ({
  reescribirImagen: async (de: string, { ancho, formato }: { ancho: number; formato: string }) => {
    const direccion = `${de}>${ancho}.${formato}`;
    archivos.set(direccion, new Uint8Array(ancho * peso));
    return direccion;
  },
}));
beforeEach(() => {
  const bytes = (texto: string) => Uint8Array.from(texto, (letra) => letra.charCodeAt(0));
  archivos.set('png', bytes('\x89PNG\r\n'));
  archivos.set('webp', bytes('RIFF\0\0\0\0WEBPVP8 '));
  archivos.set('foto', bytes('\xff\xd8\xff\xe0'));
});

test.each<[string, number, string, boolean]>([
  ['png', 1_000, 'png>512.png', false],
  ['png', 1_001, 'png>320.png', false],
  ['webp', 2_000, 'webp>224.png', false],
  ['foto', 1_000, 'foto>512.jpeg', false],
  ['foto', 1_500, 'foto>256.jpeg', false],
  ['foto', 3_000, 'foto>256.jpeg', true],
])('%s at %i bytes a column ends as %s', async (direccion, cada, uri, excedida) => {
  peso = cada;
  const preparada = await prepararImagen(direccion);
  expect(preparada).toMatchObject({ uri, excedida });
  expect(preparada.bytes > PRESUPUESTO_BYTES).toBe(excedida);
});

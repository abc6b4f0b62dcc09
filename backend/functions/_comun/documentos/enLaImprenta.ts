import { repartirConexiones } from '@/backend/server/datos/repartirConexiones';

const imprentas = new Map<
  string,
  { pedidas: number; enTurno: ReturnType<typeof repartirConexiones> }
>();

/**
 * Each business prints one document at a time, and its people take turns: whoever asks for many waits behind
 * their own. Documents are read in their turn too, or those that wait would fill the memory. Nothing in a turn
 * asks for another one.
 */
export async function enLaImprenta<T>(empresa: string, imprimir: () => Promise<T>): Promise<T> {
  const imprenta = imprentas.get(empresa) ?? { pedidas: 0, enTurno: repartirConexiones(1) };
  imprentas.set(empresa, imprenta);
  imprenta.pedidas++;
  try {
    return await imprenta.enTurno(imprimir);
  } finally {
    if (--imprenta.pedidas === 0) imprentas.delete(empresa);
  }
}

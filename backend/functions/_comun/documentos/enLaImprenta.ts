const ultimas = new Map<string, Promise<unknown>>();

/**
 * Each business prints one document at a time: whoever asks for many waits behind their own. Documents are
 * read in their turn too, or those that wait would fill the memory. Nothing in a turn asks for another one.
 */
export async function enLaImprenta<T>(empresa: string, imprimir: () => Promise<T>): Promise<T> {
  const anterior = ultimas.get(empresa);
  const esta = Promise.resolve(anterior).then(
    () => imprimir(),
    () => imprimir(),
  );
  ultimas.set(empresa, esta);
  try {
    return await esta;
  } finally {
    if (ultimas.get(empresa) === esta) ultimas.delete(empresa);
  }
}

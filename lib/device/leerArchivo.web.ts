/** A browser's pickers give `blob:` and `data:` addresses. */
export const leerArchivo = async (direccion: string): Promise<Uint8Array> =>
  new Uint8Array(await (await fetch(direccion)).arrayBuffer());

/** Opens an address in another tab; throws when the browser keeps it closed. */
export async function abrirEnlace(direccion: string): Promise<void> {
  // Asked for with `noopener` it would answer null in either case.
  const pestana = window.open(direccion, '_blank');
  if (!pestana)
    throw new Error('Tu navegador no dejó abrir otra pestaña. Permítelo para este sitio.');
  pestana.opener = null;
}

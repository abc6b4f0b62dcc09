/**
 * On the window, and on release: an open modal takes its own Escape on the document and stops it
 * there, so a sheet under an alert stays.
 */
export function escucharAtras(atender: () => boolean): () => void {
  const alSoltar = (evento: KeyboardEvent) => {
    if (evento.key === 'Escape' && atender()) evento.preventDefault();
  };
  window.addEventListener('keyup', alSoltar);
  return () => window.removeEventListener('keyup', alSoltar);
}

export function observarRed(alCambiar: (conectada: boolean | undefined) => void): () => void {
  const contar = () => alCambiar(navigator.onLine);
  window.addEventListener('online', contar);
  window.addEventListener('offline', contar);
  contar();
  return () => {
    window.removeEventListener('online', contar);
    window.removeEventListener('offline', contar);
  };
}

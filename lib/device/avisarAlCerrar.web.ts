/** Has the browser ask before the page is closed or left; answers the function that ends it. */
export function avisarAlCerrar(): () => void {
  const preguntar = (evento: BeforeUnloadEvent) => evento.preventDefault();
  window.addEventListener('beforeunload', preguntar);
  return () => window.removeEventListener('beforeunload', preguntar);
}

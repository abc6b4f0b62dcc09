/** A request that is given up when no answer has come after so many milliseconds. */
export async function fetchConLimite(
  recurso: RequestInfo | URL,
  opciones: RequestInit,
  ms: number,
): Promise<Response> {
  const corte = new AbortController();
  const cortar = () => corte.abort();
  const plazo = setTimeout(cortar, ms);
  if (opciones.signal?.aborted) cortar();
  else opciones.signal?.addEventListener('abort', cortar, { once: true });
  try {
    return await fetch(recurso, { ...opciones, signal: corte.signal });
  } finally {
    clearTimeout(plazo);
  }
}

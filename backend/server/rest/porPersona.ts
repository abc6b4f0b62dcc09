/**
 * Lets each person's requests work so many at a time. The rest wait behind their own, not before everybody else's,
 * whose turn at the database would come after all of them.
 */
export function porPersona(aLaVez: number) {
  const filas = new Map<string, { enCurso: number; esperan: (() => void)[] }>();
  return async <T>(quien: string, hacer: () => Promise<T>): Promise<T> => {
    const fila = filas.get(quien) ?? { enCurso: 0, esperan: [] };
    filas.set(quien, fila);
    if (fila.enCurso === aLaVez) await new Promise<void>((listo) => fila.esperan.push(listo));
    else fila.enCurso++;
    try {
      return await hacer();
    } finally {
      const siguiente = fila.esperan.shift();
      if (siguiente) siguiente();
      else if (--fila.enCurso === 0) filas.delete(quien);
    }
  };
}

/** The promise's own end, or a failure once the time is over. What was started goes on unobserved. */
export function conPlazo<T>(
  promesa: Promise<T>,
  ms: number,
  aviso = 'Se acabó el tiempo.',
): Promise<T> {
  return new Promise((cumplir, fallar) => {
    const plazo = setTimeout(() => fallar(new Error(aviso)), ms);
    promesa.then(cumplir, fallar).finally(() => clearTimeout(plazo));
  });
}

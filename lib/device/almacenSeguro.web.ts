/** A browser has no encrypted store: a secret is refused rather than kept in the clear. */
export const guardarSecreto = (_clave: string, _valor: string): Promise<void> =>
  Promise.reject(new Error('Este navegador no tiene almacén seguro.'));

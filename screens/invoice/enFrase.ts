/** "Faltan la cantidad y el precio." */
export function enFrase(faltan: readonly string[]): string {
  const ultima = faltan.at(-1);
  return faltan.length > 1
    ? `Faltan ${faltan.slice(0, -1).join(', ')} y ${ultima}.`
    : `Falta ${ultima}.`;
}

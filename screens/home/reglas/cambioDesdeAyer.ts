/** How today compares with yesterday; null when there is nothing to compare with. */
export function cambioDesdeAyer(
  hoy: number,
  ayer: number,
): { sube: boolean; texto: string } | null {
  if (!(ayer > 0)) return null;
  const cambio = ((hoy - ayer) / ayer) * 100;
  const sube = cambio >= 0;
  // A fall of less than half a percent stays a fall: "-0%".
  const porciento = Math.round(Math.abs(cambio));
  return { sube, texto: `${sube ? '+' : '-'}${porciento}% vs ayer` };
}

/** The plot of a line chart: its points from left to right, the line through them and the area under it. */
export function trazarTendencia(valores: readonly number[], ancho: number, alto: number) {
  const finitos = valores.map((v) => (Number.isFinite(v) ? v : 0));
  const cima = Math.max(0, ...finitos) * 1.08 || 1;
  const puntos = finitos.map(
    (v, i) =>
      [(i / Math.max(1, finitos.length - 1)) * ancho, alto - 4 - (v / cima) * (alto - 16)] as const,
  );
  const linea = `M${puntos.map(([x, y]) => `${x.toFixed(1)} ${y.toFixed(1)}`).join('L')}`;
  return {
    puntos,
    linea,
    area: `${linea}L${ancho.toFixed(1)} ${alto.toFixed(1)}L0 ${alto.toFixed(1)}Z`,
  };
}

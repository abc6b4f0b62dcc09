export interface Tramo {
  peso: number;
  color: string;
}

export const conPeso = (tramos: readonly Tramo[]) =>
  tramos.filter(({ peso }) => Number.isFinite(peso) && peso > 0);

const SEPARACION = 2.5;

/** The arcs of a ring of a given circumference: how long each is and where it begins. */
export function arcosDe(tramos: readonly Tramo[], vuelta: number) {
  const vistos = conPeso(tramos);
  const total = vistos.reduce((suma, { peso }) => suma + peso, 0);
  const hueco = vistos.length > 1 ? SEPARACION : 0;
  let inicio = 0;
  return vistos.map(({ peso, color }) => {
    const parte = (peso / total) * vuelta;
    const arco = { color, inicio, largo: Math.max(0.5, parte - hueco) };
    inicio += parte;
    return arco;
  });
}

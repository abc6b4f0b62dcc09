/** Points of a value along an animation that runs from 0 to 1: `[[0, 1], [0.7, 3.2], [1, 3.2]]`. */
export type Puntos = readonly (readonly [en: number, valor: number])[];

export interface DefinicionDeBucle {
  ms: number;
  /** Progress as a function of the elapsed fraction; linear by default. */
  curva?: (t: number) => number;
  opacity?: Puntos;
  scale?: Puntos;
  scaleX?: Puntos;
  scaleY?: Puntos;
  /** In degrees. */
  rotate?: Puntos;
  translateX?: Puntos;
  translateY?: Puntos;
  /** Runs to its end and stays there. */
  unaVez?: boolean;
  /** How finely browsers follow the curve. */
  muestras?: number;
}

export const LINEAL = (t: number) => t;

export function valorEn(puntos: Puntos, v: number): number {
  const i = puntos.findIndex(([en]) => en >= v);
  if (i < 0) return puntos.at(-1)![1];
  const [en, valor] = puntos[i]!;
  const [antes, valorAntes] = puntos[i - 1] ?? [en, valor];
  return en === antes ? valor : valorAntes + ((v - antes) / (en - antes)) * (valor - valorAntes);
}

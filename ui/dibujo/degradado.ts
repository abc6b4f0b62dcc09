import { Platform, type ViewStyle } from 'react-native';

interface Degradado {
  colores: readonly string[];
  /** Where each colour stands between the two points, from 0 to 1; evenly spread by default. */
  paradas?: readonly number[];
  /** Start and end as fractions of the box's width and height; from top to bottom by default. */
  de?: readonly [number, number];
  a?: readonly [number, number];
  /** Width over height of the box: needed only for a slanted gradient in a box that is not square. */
  proporcion?: number;
}

/**
 * The text of a linear gradient between two points. CSS knows only an angle and measures its stops
 * along a line that reaches the corners, so the stops are moved to where the points lie on it.
 */
export function textoDeDegradado({
  colores,
  paradas = colores.map((_, i) => i / (colores.length - 1)),
  de = [0.5, 0],
  a = [0.5, 1],
  proporcion = 1,
}: Degradado): string {
  const angulo = Math.atan2((a[0] - de[0]) * proporcion, de[1] - a[1]);
  const [seno, coseno] = [Math.sin(angulo), Math.cos(angulo)];
  const largo = Math.abs(proporcion * seno) + Math.abs(coseno);
  const lugar = ([x, y]: readonly [number, number]) =>
    0.5 + ((x - 0.5) * proporcion * seno - (y - 0.5) * coseno) / largo;
  const [inicio, fin] = [lugar(de), lugar(a)];
  const numero = (n: number) => String(Math.round(n * 100) / 100);
  const tramos = colores.map(
    (color, i) => `${color} ${numero((inicio + paradas[i]! * (fin - inicio)) * 100)}%`,
  );
  return `linear-gradient(${numero((angulo * 180) / Math.PI)}deg, ${tramos.join(', ')})`;
}

/** A style that fills its box with a linear gradient; make it once, outside the component. */
export function degradado(opciones: Degradado): ViewStyle {
  const texto = textoDeDegradado(opciones);
  return Platform.OS === 'web'
    ? ({ backgroundImage: texto } as ViewStyle)
    : { experimental_backgroundImage: texto };
}

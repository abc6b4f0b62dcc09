import { memo } from 'react';
import { Circle, Path, Rect, Svg } from './vector';

/** One primitive of an icon on the 24 × 24 grid: a path, a circle (x, y, radius) or a rounded rectangle (x, y, width, height, radius). */
export type Trazo =
  | { readonly p: string }
  | { readonly c: readonly [number, number, number] }
  | { readonly r: readonly [number, number, number, number, number] };

interface Props {
  trazos: readonly Trazo[];
  tamano: number;
  color: string;
  /** Stroke width in grid units: it grows with the icon. */
  grosor: number;
  relleno?: string;
  /** Dash pattern in grid units. */
  punteado?: string;
}

/** The one renderer behind both kits' `Icono`. Screen readers skip it: who holds an icon says what it means. */
export const DibujoDeTrazos = memo(function DibujoDeTrazos({
  trazos,
  tamano,
  color,
  grosor,
  relleno = 'none',
  punteado,
}: Props) {
  const pintura = {
    stroke: color,
    strokeWidth: grosor,
    strokeLinecap: 'round',
    strokeLinejoin: 'round',
    fill: relleno,
    strokeDasharray: punteado,
  } as const;
  return (
    <Svg width={tamano} height={tamano} viewBox="0 0 24 24" aria-hidden>
      {trazos.map((trazo, i) => {
        if ('p' in trazo) return <Path key={i} d={trazo.p} {...pintura} />;
        if ('c' in trazo) {
          const [cx, cy, r] = trazo.c;
          return <Circle key={i} cx={cx} cy={cy} r={r} {...pintura} />;
        }
        const [x, y, width, height, rx] = trazo.r;
        return <Rect key={i} x={x} y={y} width={width} height={height} rx={rx} {...pintura} />;
      })}
    </Svg>
  );
});

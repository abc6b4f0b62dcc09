import { fraccion } from '@/lib/utils/fraccion';
import type { DefinicionDeBucle, Puntos } from '../movimiento/curva';

/*
 * A plane of text that leans back from the window and moves away. Lengths "on the plane" are
 * measured before it is seen in perspective.
 */

export const ALTO = 200;
export const RENGLON = 26;
const DISTANCIA_DEL_OJO = 280;
const INCLINACION = (40 * Math.PI) / 180;
/** On the plane: from one line to the next, and more after each group. */
const PASO = 38;
const ENTRE_GRUPOS = 26;
/** A line that climbed this far on the plane has left the window. */
const FUERA = 262;
const VUELTA_MS = 34_000;
/** Where the first line stands when the crawl begins, or stays without motion. */
const COMIENZO = 140;

/** How a point at a distance above the window's lower edge is seen: its scale, and its place from the top. */
function ver(z: number) {
  const escala = DISTANCIA_DEL_OJO / (DISTANCIA_DEL_OJO + z * Math.sin(INCLINACION));
  return { escala, y: (ALTO - z * Math.cos(INCLINACION)) * escala };
}

/** A line whose middle is at `z`: it comes in at the bottom and fades out near the top. */
function renglonEn(z: number) {
  const { escala, y } = ver(z);
  const alto = Math.abs(ver(z + RENGLON / 2).y - ver(z - RENGLON / 2).y);
  const porAbajo = (orilla: number) => fraccion((1 - orilla / ALTO) / 0.26);
  const porArriba = fraccion(y / ALTO / 0.34);
  return {
    translateY: y - RENGLON / 2,
    scaleX: escala,
    scaleY: Math.max(0.01, alto / RENGLON),
    opacity: 0.94 * Math.min(porArriba, porAbajo(y), porAbajo(y + alto / 2)),
  };
}

interface Recorrido {
  /** `fase` is the part of the way that a line has behind it at the beginning. */
  renglones: { texto: string; fase: number }[];
  movimiento: DefinicionDeBucle;
}

/** All lines go the same way, one after another. Short contents repeat until they fill the window. */
export function recorridoDe(grupos: readonly (readonly string[])[]): Recorrido {
  const lugares: { texto: string; arriba: number }[] = [];
  let largo = 0;
  let ms = 0;
  do {
    for (const grupo of grupos) {
      for (const texto of grupo) {
        lugares.push({ texto, arriba: largo });
        largo += PASO;
      }
      largo += ENTRE_GRUPOS;
    }
    ms += VUELTA_MS;
  } while (lugares.length > 0 && largo < FUERA);
  const puntos = (valor: keyof ReturnType<typeof renglonEn>): Puntos => [
    ...Array.from({ length: 67 }, (_, i) => [(i * 4) / largo, renglonEn(i * 4)[valor]] as const),
    [1, renglonEn(264)[valor]],
  ];
  return {
    renglones: lugares.map(({ texto, arriba }) => ({
      texto,
      fase: ((COMIENZO - arriba + largo) % largo) / largo,
    })),
    movimiento: {
      ms,
      muestras: 140,
      opacity: puntos('opacity'),
      translateY: puntos('translateY'),
      scaleX: puntos('scaleX'),
      scaleY: puntos('scaleY'),
    },
  };
}

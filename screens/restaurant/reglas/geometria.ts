/** Where tables stand and what of them shows. One unit of the plan is one point at zoom 1. */

export interface Punto {
  x: number;
  y: number;
}

export interface Tamano {
  ancho: number;
  alto: number;
}

export type Rectangulo = Punto & Tamano;

const REJILLA = 22;
const MESA_LADO = 86;
const MESA_SEPARACION = 14;
const ANCHO_DEL_SALON = 720;
const ESCALA_MINIMA = 0.45;
const ORILLA = 28;
const PUESTOS = 500;

const enLaRejilla = (valor: number) => Math.round((valor || 0) / REJILLA) * REJILLA;

const entre = (minimo: number, valor: number, maximo: number) =>
  Math.max(minimo, Math.min(valor, maximo));

const chocan = (una: Rectangulo, otra: Rectangulo) =>
  una.x < otra.x + otra.ancho &&
  otra.x < una.x + una.ancho &&
  una.y < otra.y + otra.alto &&
  otra.y < una.y + una.alto;

/** New places for the tables that have none (0, 0) or stand on one earlier in the list. */
export function acomodarElPlano(
  mesas: readonly (Rectangulo & { id: string })[],
): Map<string, Punto> {
  const paso = Math.max(MESA_LADO, ...mesas.map(({ ancho }) => ancho)) + MESA_SEPARACION;
  const columnas = Math.max(1, Math.floor((ANCHO_DEL_SALON - MESA_SEPARACION) / paso));
  const ocupadas: Rectangulo[] = [];
  const cabe = (una: Rectangulo) => !ocupadas.some((otra) => chocan(una, otra));
  const primerPuesto = ({ ancho, alto }: Tamano) => {
    for (let i = 0; i < PUESTOS; i++) {
      const x = enLaRejilla(MESA_SEPARACION + (i % columnas) * paso);
      const y = enLaRejilla(MESA_SEPARACION + Math.floor(i / columnas) * paso);
      if (cabe({ x, y, ancho, alto })) return { x, y, ancho, alto };
    }
    return null;
  };

  const movidas = new Map<string, Punto>();
  for (const mesa of mesas) {
    const puesto = (mesa.x !== 0 || mesa.y !== 0) && cabe(mesa) ? mesa : primerPuesto(mesa);
    if (!puesto) continue;
    ocupadas.push(puesto);
    if (puesto !== mesa) movidas.set(mesa.id, { x: puesto.x, y: puesto.y });
  }
  return movidas;
}

export const altoDelPlano = (mesas: readonly Rectangulo[]): number =>
  Math.max(0, ...mesas.map(({ y, alto }) => y + alto)) + ORILLA;

export const extensionDelPlano = (mesas: readonly Rectangulo[]): Tamano => ({
  ancho: Math.max(ANCHO_DEL_SALON, ...mesas.map(({ x, ancho }) => x + ancho + ORILLA)),
  alto: altoDelPlano(mesas),
});

/** Never enlarges, and never shrinks past what a finger can hit. */
export function escalaParaVerTodo(plano: Tamano, ventana: Tamano): number {
  if (![plano.ancho, plano.alto, ventana.ancho, ventana.alto].every((lado) => lado > 0)) return 1;
  return entre(ESCALA_MINIMA, Math.min(ventana.ancho / plano.ancho, ventana.alto / plano.alto), 1);
}

/** Where the plan's corner stands in the window after a pan: the window never leaves the plan. */
export function recorrerElPlano(
  desde: Punto,
  paso: Punto,
  plano: Tamano,
  ventana: Tamano,
  escala: number,
): Punto {
  const correr = (eje: keyof Punto, lado: keyof Tamano) => {
    const sobra = Math.max(0, plano[lado] * (escala || 1) - ventana[lado]);
    return entre(-sobra, (desde[eje] || 0) + (paso[eje] || 0), 0) + 0;
  };
  return { x: correr('x', 'ancho'), y: correr('y', 'alto') };
}

/** Also those that show only in part. */
export function mesasFueraDeLaVista(
  mesas: readonly Rectangulo[],
  vista: Rectangulo,
  escala: number,
): number {
  const zoom = escala || 1;
  return mesas.filter(({ x, y, ancho, alto }) => {
    const [izquierda, arriba] = [x * zoom + vista.x, y * zoom + vista.y];
    return (
      izquierda < 0 ||
      arriba < 0 ||
      izquierda + ancho * zoom > vista.ancho ||
      arriba + alto * zoom > vista.alto
    );
  }).length;
}

/** On the grid, inside the plan, and never on 0, which would read as having no place. */
export const soltarMesaEn = ({ x, y, ancho, alto }: Rectangulo, plano: Tamano): Punto => ({
  x: entre(REJILLA, enLaRejilla(x), enLaRejilla(plano.ancho - ancho)),
  y: entre(REJILLA, enLaRejilla(y), enLaRejilla(plano.alto - alto)),
});

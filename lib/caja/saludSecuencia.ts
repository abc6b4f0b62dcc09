import { AMBIENTE_PRODUCCION, type Ambiente } from '../fiscal/ambientes';
import { contar } from '../utils/texto/contar';
import { comprimirRangos, correlativosDe, enOrden, faltantes } from './correlativos';
import type { Senal } from './senal';

/** A correlative this large is a clock's reading, not a number of the sequence. */
export const UMBRAL_TIMESTAMP = 1_000_000_000_000;
/** How far past the first correlative gaps are looked for: one stray number must not make it run long. */
export const MAX_HUECOS = 100_000;

interface Entrada {
  correlativos: readonly (number | string | null)[];
  ambiente: Ambiente;
  ejercicio: number;
  /** The number that the backend would give next, when it is known. */
  proximo?: number | null;
}

export interface SaludDeSecuencia {
  ambiente: Ambiente;
  ejercicio: number;
  emitidos: number;
  proximo: number | null;
  salud: 'sin_emitir' | 'limpia' | 'con_huecos' | 'inventada';
  senal: Senal;
  titulo: string;
  avisos: string[];
}

const avisoDeInventados = (cuantos: number, esReal: boolean): string =>
  esReal
    ? `${contar(cuantos, 'documento salió', 'documentos salieron')} con un número que no vino de tu secuencia. La ley pide numeración correlativa (7.1.2) y el MH no lo rechaza, así que hay que corregirlo con tu contador.`
    : `${contar(cuantos, 'documento de prueba lleva', 'documentos de prueba llevan')} un número inventado por una versión vieja de la app. No afecta nada: al pasar a producción tu numeración arranca en 1, limpia.`;

/** Whether one year's numbers of one series run without gaps, and the next one is new. */
export function saludSecuencia({
  correlativos,
  ambiente,
  ejercicio,
  ...entrada
}: Entrada): SaludDeSecuencia {
  const usables = correlativosDe(correlativos);
  const proximo = Number.isFinite(entrada.proximo) ? Math.floor(Number(entrada.proximo)) : null;
  const datos = { ambiente, ejercicio, emitidos: usables.length, proximo };
  if (usables.length === 0) {
    const titulo = `Todavía no emitiste documentos en ${ejercicio}`;
    return { ...datos, salud: 'sin_emitir', senal: 'gris', titulo, avisos: [] };
  }

  const esReal = ambiente === AMBIENTE_PRODUCCION;
  const inventados = usables.filter((numero) => numero >= UMBRAL_TIMESTAMP);
  const normales = enOrden(usables.filter((numero) => numero < UMBRAL_TIMESTAMP));
  const ultimo = normales.at(-1) ?? enOrden(inventados).at(-1)!;
  const [primero] = normales;
  const huecos =
    primero === undefined
      ? []
      : faltantes(normales, primero, Math.min(ultimo, primero + MAX_HUECOS));
  const repetiria = proximo !== null && proximo <= ultimo;
  const avisos = [
    inventados.length > 0 && avisoDeInventados(inventados.length, esReal),
    huecos.length > 0 &&
      `Hay ${contar(huecos.length, 'número consumido', 'números consumidos')} sin documento detrás (${comprimirRangos(huecos)}). Suele ser un documento que se empezó y no se completó; el MH puede preguntar por ellos.`,
    repetiria &&
      `Tu próximo número (${proximo}) es menor o igual a uno que ya usaste (${ultimo}). La próxima emisión podría fallar. Avísale a soporte.`,
  ].filter((aviso) => aviso !== false);

  if (inventados.length > 0 || repetiria) {
    const titulo = esReal
      ? 'Tu numeración no es correlativa'
      : 'Numeración de pruebas — producción arranca limpia';
    return {
      ...datos,
      salud: 'inventada',
      senal: esReal || repetiria ? 'rojo' : 'ambar',
      titulo,
      avisos,
    };
  }
  if (huecos.length > 0) {
    const titulo = `${contar(huecos.length, 'número', 'números')} sin documento`;
    return { ...datos, salud: 'con_huecos', senal: 'ambar', titulo, avisos };
  }
  const titulo = `${contar(usables.length, 'documento', 'documentos')} en ${ejercicio}, sin un solo hueco`;
  return { ...datos, salud: 'limpia', senal: 'verde', titulo, avisos };
}

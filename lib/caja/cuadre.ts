import { comoNumero } from '../utils/comoNumero';
import { formatCurrency } from '../utils/dinero/formatCurrency';
import { round2 } from '../utils/dinero/round2';
import type { Senal } from './senal';

/** What came into a drawer and what left it. */
export interface Cajon {
  fondoInicial: number;
  /** Of the calendar day's sales. */
  efectivo: number;
  /** By how much a drawer that isn't open from midnight to midnight holds more. */
  desfase?: number;
  retiros: number;
}

export const efectivoEsperado = ({ fondoInicial, efectivo, desfase = 0, retiros }: Cajon): number =>
  round2(fondoInicial + efectivo + desfase - retiros);

interface Cuadre {
  esperado: number;
  contado: number;
  /** Above 0 when money is over. */
  diferencia: number;
  estado: 'cuadra' | 'sobra' | 'falta';
  dice: string;
}

/** There is no tolerance: one cent is a difference. */
function evaluarCuadre(montos: { esperado: unknown; contado: unknown }): Cuadre {
  const esperado = round2(comoNumero(montos.esperado));
  const contado = round2(comoNumero(montos.contado));
  const diferencia = round2(contado - esperado);
  const cifras = { esperado, contado, diferencia };
  const cuanto = formatCurrency(Math.abs(diferencia));
  if (diferencia > 0) return { ...cifras, estado: 'sobra', dice: `Sobran ${cuanto} en el cajón` };
  if (diferencia < 0) return { ...cifras, estado: 'falta', dice: `Faltan ${cuanto} en el cajón` };
  return { ...cifras, estado: 'cuadra', dice: 'La caja cuadra exacto' };
}

export type CuadreDelDia = { senal: Senal; esperado: number; dice: string } & (
  | Pick<Cuadre, 'estado' | 'contado' | 'diferencia'>
  | { estado: 'sin_contar'; contado: null; diferencia: null }
);

const SENALES = { cuadra: 'verde', sobra: 'ambar', falta: 'rojo' } as const;

/** Whether no more is over than the tips that lie in the drawer: nobody has to explain those. */
export const sonPropinas = ({ diferencia }: Pick<CuadreDelDia, 'diferencia'>, propinas: number) =>
  diferencia !== null && diferencia > 0 && diferencia <= propinas;

/** A drawer that nobody counted has no verdict; a count of 0 is a count. */
export function cuadreDelDia(montos: { esperado: unknown; contado?: unknown }): CuadreDelDia {
  const cuadre = evaluarCuadre({ contado: 0, ...montos });
  if (montos.contado != null) return { ...cuadre, senal: SENALES[cuadre.estado] };
  return {
    estado: 'sin_contar',
    senal: 'gris',
    esperado: cuadre.esperado,
    contado: null,
    diferencia: null,
    dice: 'Nadie contó el cajón',
  };
}

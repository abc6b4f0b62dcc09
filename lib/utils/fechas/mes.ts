import { diaSV, type Instante } from './diaSV';
import { conMayuscula, MESES } from './fechaEnPalabras';

/** A month of the calendar, "YYYY-MM": as text, its order is the calendar's. */
export type Mes = string;

/** In El Salvador. */
export const mesDeHoy = (ahora: Instante = Date.now()): Mes => diaSV(ahora).slice(0, 7);

/** Of a year, the month 1 to 12. */
export const mesDelAnio = (anio: number, numero: number): Mes =>
  `${anio}-${String(numero).padStart(2, '0')}`;

/** Its year, and its number from 0 as `Date` counts. */
export const partesDelMes = (mes: Mes): [anio: number, mes: number] => [
  Number(mes.slice(0, 4)),
  Number(mes.slice(5, 7)) - 1,
];

function diaDelMes(mes: Mes, mesesDespues: number, dia: number): string {
  const [anio, numero] = partesDelMes(mes);
  return new Date(Date.UTC(anio, numero + mesesDespues, dia)).toISOString().slice(0, 10);
}

export const otroMes = (mes: Mes, pasos: number): Mes => diaDelMes(mes, pasos, 1).slice(0, 7);

/** Its first day, its last, and `hasta`: the first that is no longer its own. */
export const limitesDelMes = (mes: Mes) => ({
  desde: `${mes}-01`,
  ultimo: diaDelMes(mes, 1, 0),
  hasta: diaDelMes(mes, 1, 1),
});

/** "enero" */
export const nombreDelMes = (mes: Mes): string => MESES[partesDelMes(mes)[1]] ?? '';

/** "Enero 2026" */
export const mesEnPalabras = (mes: Mes): string =>
  `${conMayuscula(nombreDelMes(mes))} ${mes.slice(0, 4)}`;

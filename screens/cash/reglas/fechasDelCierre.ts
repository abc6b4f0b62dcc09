import { diasDelMes } from '@/lib/planilla/horasTrabajadas';
import { nombreDelDia } from '@/lib/utils/fechas/diasDeLaSemana';
import { conMayuscula, diaEnPalabras, MESES, mesCorto } from '@/lib/utils/fechas/fechaEnPalabras';
import { formatDiaSV } from '@/lib/utils/fechas/formatFechaSV';

export interface PartesDelDia {
  anio: number;
  /** From 1. */
  mes: number;
  dia: number;
}

export function partesDelDia(fecha: string): PartesDelDia {
  const [anio = 0, mes = 0, dia = 0] = fecha.split('-').map(Number);
  return { anio, mes, dia };
}

const hasta = (ultimo: number) => Array.from({ length: ultimo }, (_, i) => i + 1);

/** What the date sheet offers beside its present choice: nothing that is still to come. */
export function opcionesDeFecha({ anio, mes }: PartesDelDia, hoy: string) {
  const ahora = partesDelDia(hoy);
  const esteAnio = anio === ahora.anio;
  return {
    dia: hasta(esteAnio && mes === ahora.mes ? ahora.dia : diasDelMes(mes, anio)),
    mes: hasta(esteAnio ? ahora.mes : MESES.length),
    anio: [ahora.anio - 1, ahora.anio],
  };
}

/** A day that its month lacks is the month's last; one after today is today. */
export function fechaElegida({ anio, mes, dia }: PartesDelDia, hoy: string): string {
  const fecha = [anio, mes, Math.min(dia, diasDelMes(mes, anio))]
    .map((parte) => String(parte).padStart(2, '0'))
    .join('-');
  return fecha > hoy ? hoy : fecha;
}

export const nombreDelMes = (mes: number): string => conMayuscula(MESES[mes - 1] ?? '');

/** "Hoy, 5 Mar 2025" */
export const fechaDelAsistente = (fecha: string, hoy: string): string =>
  (fecha === hoy ? 'Hoy, ' : '') + formatDiaSV(fecha);

export const yaTieneCierre = (lugar: string | undefined, fecha: string): string =>
  `${lugar ? `${lugar} ya tiene` : 'Ya hay'} un cierre del ${formatDiaSV(fecha)}.`;

/** "Lunes 3 mar" */
export function fechaDelHistorial(fecha: string): string {
  const { mes, dia } = partesDelDia(fecha);
  return `${conMayuscula(nombreDelDia(fecha))} ${dia} ${mesCorto(mes - 1)}`;
}

/** "Lunes 3 de marzo", with its year when that is another. */
export const fechaDelDetalle = (fecha: string, hoy: string): string =>
  `${conMayuscula(nombreDelDia(fecha))} ${diaEnPalabras(fecha, fecha.slice(0, 4) !== hoy.slice(0, 4))}`;

import { eoeDeadline } from '@/lib/fiscal/plazos';
import { formatFechaSV } from '@/lib/utils/fechas/formatFechaSV';
import { partesDelMes } from '@/lib/utils/fechas/mes';

/** The last day to declare the month that a day lies in, in words. */
export const venceLaDeclaracion = (dia: string): string =>
  formatFechaSV(eoeDeadline(...partesDelMes(dia)));

import { relojSV } from '@/lib/utils/fechas/diaSV';

/** Numbers begin anew with each year of El Salvador's calendar. */
export const ejercicioActual = (ahora = new Date()): number => relojSV(ahora)!.getUTCFullYear();

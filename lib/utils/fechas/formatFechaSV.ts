import { conMayuscula, mesCorto } from './fechaEnPalabras';

/** "9 Sep 2025", by the device's calendar. A date without time is passed at noon. */
export const formatFechaSV = (fecha: Date): string =>
  `${fecha.getDate()} ${conMayuscula(mesCorto(fecha.getMonth()))} ${fecha.getFullYear()}`;

/** The same of a calendar day "YYYY-MM-DD". */
export const formatDiaSV = (dia: string): string => formatFechaSV(new Date(`${dia}T12:00:00`));

import { conMayuscula, mesCorto } from './fechaEnPalabras';

/** "9 Sep 2025", by the device's calendar. A date without time is passed at noon. */
export const formatFechaSV = (fecha: Date): string =>
  `${fecha.getDate()} ${conMayuscula(mesCorto(fecha.getMonth()))} ${fecha.getFullYear()}`;

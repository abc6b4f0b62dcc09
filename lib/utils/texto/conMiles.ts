import { formatNumber } from '../dinero/formatCurrency';

/** A count or a correlative as people read it: "10,000". */
export const conMiles = (entero: number): string => formatNumber(entero, 0);

import { comoNumero } from '../utils/comoNumero';
import { aCentavos, aDolares } from '../utils/dinero/centavos';

export const DENOMINACIONES = [
  { valor: 100, etiqueta: '$100', tipo: 'billete' },
  { valor: 50, etiqueta: '$50', tipo: 'billete' },
  { valor: 20, etiqueta: '$20', tipo: 'billete' },
  { valor: 10, etiqueta: '$10', tipo: 'billete' },
  { valor: 5, etiqueta: '$5', tipo: 'billete' },
  { valor: 1, etiqueta: '$1', tipo: 'billete' },
  { valor: 0.25, etiqueta: '25¢', tipo: 'moneda' },
  { valor: 0.1, etiqueta: '10¢', tipo: 'moneda' },
  { valor: 0.05, etiqueta: '5¢', tipo: 'moneda' },
  { valor: 0.01, etiqueta: '1¢', tipo: 'moneda' },
] as const;

/** How many pieces of each value, by that value as text: `{ '20': 3, '0.25': 4 }`. */
export type Conteo = Readonly<Record<string, number>>;

export function contarEfectivo(conteo: Conteo): number {
  let centavos = 0;
  for (const { valor } of DENOMINACIONES)
    centavos += Math.max(0, Math.floor(comoNumero(conteo[valor]))) * aCentavos(valor);
  return aDolares(centavos);
}

import { cifra, texto } from '@/lib/fiscal/documentos/lectura';
import { formatNumber } from '@/lib/utils/dinero/formatCurrency';
import type { Dato, Suma } from './Representacion';

export { cifra, lista, type Registro, registro, texto } from '@/lib/fiscal/documentos/lectura';

export const monto = (valor: unknown): string => formatNumber(cifra(valor));

/** Prices and quantities with the decimals they have, and amounts with no fewer than two. */
export function conDecimales(valor: unknown, minimo: number): string {
  const decimales = (/\.(\d+)$/.exec(String(Number(cifra(valor).toFixed(8))))?.[1] ?? '').length;
  return formatNumber(cifra(valor), Math.max(minimo, decimales));
}

/** "2026-12-26" as people here write it. */
export const fecha = (dia: unknown): string => texto(dia).split('-').reverse().join('/');

/** Only what is filled. */
export const datos = (...pares: [nombre: string, valor: string][]): Dato[] =>
  pares.filter(([, valor]) => valor).map(([nombre, valor]) => ({ nombre, valor }));

export const suma = (nombre: string, valor: unknown): Suma => ({
  nombre,
  valor: monto(valor),
  esCero: cifra(valor) === 0,
});

export const parcial = (nombre: string, valor: unknown): Suma => ({
  ...suma(nombre, valor),
  esParcial: true,
});

/** What is taken off the total shows its sign. */
export function resta(nombre: string, valor: unknown): Suma {
  const { esCero, valor: escrito } = suma(nombre, valor);
  return { nombre, esCero, valor: esCero ? escrito : `−${escrito}` };
}

/*
 * Gives table states their label and colour, and accounts a colour by their place in the list.
 */
import { app, DISCO } from '@/ui/tokens';
import type { Cuenta } from './reglas/filas';
import type { EstadoDeMesa } from './reglas/totales';

/** In the legend's order. */
export const ESTADOS: Record<EstadoDeMesa, { nombre: string; color: string }> = {
  libre: { nombre: 'Libre', color: app.texto3 },
  ocupada: { nombre: 'Ocupada', color: app.ambar },
  cobrando: { nombre: 'Cobrando', color: app.verde },
  reservada: { nombre: 'Reservada', color: DISCO.violeta.oscuro },
  limpieza: { nombre: 'Limpieza', color: app.azul },
};

const DE_CUENTAS = [
  app.verde,
  DISCO.violeta.claro,
  app.azul,
  app.ambar,
  DISCO.rosa.claro,
  DISCO.turquesa.claro,
];

/**
 * Colours repeat after six: index 6 gives 6 % 6 = 0, green again. An unknown id gives -1, which
 * stays -1 and falls to the grey.
 */
export const colorDeCuenta = (cuentas: readonly Cuenta[], id: string | null): string =>
  DE_CUENTAS[cuentas.findIndex((cuenta) => cuenta.id === id) % DE_CUENTAS.length] ?? app.texto3;

import type { Color } from './Imprenta';

/** Few and dark enough for a printer without colours. */
export const GRIS: Color = [0.36, 0.42, 0.39];
export const TENUE: Color = [0.58, 0.63, 0.6];
export const RAYA: Color = [0.84, 0.87, 0.85];
export const FONDO: Color = [0.957, 0.969, 0.961];
export const VERDE: Color = [0.043, 0.239, 0.165];
export const BLANCO: Color = [1, 1, 1];
export const ROJO: Color = [0.72, 0.11, 0.11];
export const AMBAR: Color = [0.6, 0.36, 0.02];

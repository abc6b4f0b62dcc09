/*
 * Joins document pictures and scenes into one catalogue, whose keys are the valid names.
 */
import type { Lamina } from '../dibujo/Dibujo';
import { DOCUMENTOS } from './documentos';
import * as escenas from './escenas';

export const ILUSTRACIONES = { ...DOCUMENTOS, ...escenas } satisfies Record<string, Lamina>;
export type NombreDeIlustracion = keyof typeof ILUSTRACIONES;

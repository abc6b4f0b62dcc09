/*
 * Checks tribute codes for membership in CAT-015, a length of two characters and an existing
 * calculation, either across the fixed tables or for the tributes selected on an item. Failures
 * come back as a flat list, empty when nothing failed.
 */
import { esCodigoCat015 } from './cat015';
import { SECTORES_NEGOCIO } from './sectores';
import {
  type FallaDeTributo,
  getTributo,
  type SeleccionDeTributo,
  TRIBUTOS_ESPECIFICOS,
} from './tributos';

const fallasDelCodigo = (codigo: string): FallaDeTributo[] => {
  const fallas: FallaDeTributo[] = [];
  if (!esCodigoCat015(codigo)) fallas.push({ codigo, motivo: 'no está en CAT-015' });
  if (codigo.length !== 2) fallas.push({ codigo, motivo: 'no tiene dos caracteres' });
  return fallas;
};

const fallasDelCalculo = (codigo: string): FallaDeTributo[] =>
  getTributo(codigo) ? [] : [{ codigo, motivo: 'no tiene cálculo' }];

/** What is wrong in the tables of tributes and sectors: nothing, as they stand. */
export const verificarCatalogo = (): FallaDeTributo[] => [
  ...TRIBUTOS_ESPECIFICOS.flatMap(({ codigo }) => fallasDelCodigo(codigo)),
  ...SECTORES_NEGOCIO.flatMap(({ tributosCodigos }) => tributosCodigos.flatMap(fallasDelCalculo)),
];

/**
 * Faults add up: a three-character code unknown to both look-ups yields three entries, and a
 * repeated code is reported each time.
 */
export const verificarTributosDeItem = (
  seleccion: readonly SeleccionDeTributo[],
): FallaDeTributo[] =>
  seleccion.flatMap(({ codigo }) => [...fallasDelCodigo(codigo), ...fallasDelCalculo(codigo)]);

import { expect } from 'vitest';
import { compuertaDeEsquema } from '@/validation/compuertaDeEsquema';
import { objecionesIndependientes } from '@/validation/pruebas/validadorIndependiente';
import type { DocumentoDte } from '../documento';

/** Our own gate and a validator that isn't ours both take the document as it will travel. */
export function esperarAceptado(documento: DocumentoDte) {
  const { tipoDte } = documento.identificacion;
  expect(objecionesIndependientes(tipoDte, documento)).toEqual([]);
  compuertaDeEsquema(tipoDte, documento);
}

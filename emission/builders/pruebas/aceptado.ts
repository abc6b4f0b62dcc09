import { expect } from 'vitest';
import type { DocumentoDte } from '@/lib/fiscal/documentos/documento';
import { compuertaDeEsquema } from '@/validation/compuertaDeEsquema';
import { objecionesIndependientes } from '@/validation/pruebas/validadorIndependiente';

/** Our own gate and a validator that isn't ours both take the document as it will travel. */
export function esperarAceptado(documento: DocumentoDte) {
  const { tipoDte } = documento.identificacion;
  expect(objecionesIndependientes(tipoDte, documento)).toEqual([]);
  compuertaDeEsquema(tipoDte, documento);
}

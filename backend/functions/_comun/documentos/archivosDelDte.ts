import { archivoJson } from '../hacienda/guardarJson';
import type { DteGuardado } from './leerDte';

/** How a document's files are called wherever they are saved. */
export const nombreDeArchivo = ({ control_number }: Pick<DteGuardado, 'control_number'>): string =>
  control_number ?? 'borrador';

/** What the receptor keeps for the authority; null until the document is signed. */
export const jsonDelDte = ({ documento, signature, seal }: DteGuardado): Uint8Array | null =>
  documento && signature ? new TextEncoder().encode(archivoJson(documento, signature, seal)) : null;

import type { EmissionResult } from './EmissionResult';
import { porTurno } from './porTurno';

const enCurso = new Map<string, Promise<EmissionResult>>();

/** While a document is on its way, whoever asks for it again gets the end of the same road. */
export function unaVez(
  dteId: string,
  emitir: () => Promise<EmissionResult>,
): Promise<EmissionResult> {
  const yaVa = enCurso.get(dteId);
  if (yaVa) return yaVa;
  const emision = porTurno(dteId, emitir).finally(() => enCurso.delete(dteId));
  enCurso.set(dteId, emision);
  return emision;
}

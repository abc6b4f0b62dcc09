export interface Rango {
  desde: number;
  hasta: number;
}

/** As many digits as a document's correlative has; JSON carries them all exactly. */
const MAXIMO = 999_999_999_999_999;

type Lectura =
  | { ok: true; rango: Rango; cuantos: number }
  | {
      ok: false;
      motivo: 'incompleto' | 'alReves' | 'enorme';
      desdeMal: boolean;
      hastaMal: boolean;
    };

/** The two fields of a range, which hold digits only. */
export function leerRango(primero: string, ultimo: string): Lectura {
  const [desde, hasta] = [Number(primero), Number(ultimo)];
  if (desde > MAXIMO || hasta > MAXIMO)
    return { ok: false, motivo: 'enorme', desdeMal: desde > MAXIMO, hastaMal: hasta > MAXIMO };
  if (!primero || !ultimo)
    return { ok: false, motivo: 'incompleto', desdeMal: false, hastaMal: false };
  if (hasta < desde) return { ok: false, motivo: 'alReves', desdeMal: true, hastaMal: true };
  return { ok: true, rango: { desde, hasta }, cuantos: hasta - desde + 1 };
}

const NADIE = /^(consumidor final|cliente|sin nombre|n\/?a)$/i;

/** A client's name, or "" for the ones that stand for nobody in particular. */
export function nombreDeAlguien(nombre: string | null | undefined): string {
  const limpio = (nombre ?? '').trim();
  return NADIE.test(limpio) ? '' : limpio;
}

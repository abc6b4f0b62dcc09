import { useEffect, useRef, useState } from 'react';
import type { TipoDte } from '@/lib/fiscal/tiposDte';
import { type Borrador, compradorDe } from '@/stores/factura/borrador';
import { juzgarAutoEmision } from '@/validation/juzgarAutoEmision';

const CUBRE_MS = 8000;
const SALEN_SOLAS: readonly TipoDte[] = ['01', '03'];

const saleSola = (b: Borrador): boolean =>
  SALEN_SOLAS.includes(b.document_type) &&
  juzgarAutoEmision(b.document_type, b.total, compradorDe(b)).automatica;

interface Opciones {
  /** The sale was paid elsewhere, and its document is expected to go out by itself. */
  pedida: boolean;
  borrador: Borrador;
  /** All is here that the decision needs. */
  listo: boolean;
  faltaAlgo: boolean;
  emitir: () => void;
}

/**
 * Issues a paid sale's document without a press, when the rules allow it. It decides once a visit:
 * whoever had to complete something sends it himself. Answers whether the screen stays covered
 * until then.
 */
export function useEmisionAutomatica({ pedida, borrador, listo, faltaAlgo, emitir }: Opciones) {
  const [cubierta, setCubierta] = useState(pedida);
  const decidida = useRef(!pedida);
  // biome-ignore lint/correctness/useExhaustiveDependencies: decided as soon as all is here, once.
  useEffect(() => {
    if (decidida.current || !listo) return;
    decidida.current = true;
    setCubierta(false);
    if (!faltaAlgo && saleSola(borrador)) emitir();
  }, [listo]);
  useEffect(() => {
    if (!cubierta) return;
    const plazo = setTimeout(() => setCubierta(false), CUBRE_MS);
    return () => clearTimeout(plazo);
  }, [cubierta]);
  return cubierta;
}
